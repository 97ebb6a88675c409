// The game's state that all screens share. The main thread alone reads and writes it.
//
// Numbers and switches show their first value where they are declared; texts and lists begin empty
// unless Globals.cpp gives them another beginning.
//
// In delimited texts "," stands between entries and "-" inside one (an id and its count or level);
// a lone "0" means none.
#pragma once

#include "frame/globals/Build.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
