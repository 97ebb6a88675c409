// The tables that the hub and its windows need, in the player's language.
#pragma once

// Reads them all anew, but for the story's tasks, which keep the steps that were read into them.
void loadFixedTables();
