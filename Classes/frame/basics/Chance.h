// Luck.
#pragma once

bool randomHit(float probability);
