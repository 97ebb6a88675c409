// What the link needs of the screens above it. The application object fills it in.
#pragma once

#include <string>
#include <vector>

class Reply;

struct LinkHooks {
    bool (*isGuideRunning)();                                   // a guide can't go on over a new link
    void (*takeStoryTasks)(const std::string& list);            // those that the server has open now
    void (*broadcast)(const std::vector<std::string>& fields);  // somebody has won something
    void (*readState)(const Reply& reply);                      // into the globals, for who isn't the hub
    int (*loadedTown)();  // the map of the player's town that was read last; the hub follows later
};

inline LinkHooks linkHooks;
