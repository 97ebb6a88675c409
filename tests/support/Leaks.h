#pragma once

// Keeps every library that is loaded now until the end, so that the leak checker can tell whose a leak is.
void keepLibraries();
