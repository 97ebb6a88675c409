// Fills the lucky wheel, which no message of the server does, with the prizes that the stand-in draws.
#pragma once

void fillSampleWheel();
