#include "data/ActivityButtons.h"

const Table<activityClass> readActivityJson{
    ReadLog::tagged,
    {
        {"ID", &activityClass::ID},
        {"scale", &activityClass::scale},
        {"name", &activityClass::name},
        {"timeLimit", &activityClass::timeLimit},
        {"channel", &activityClass::channel},
    },
};

const Table<GuildClass> readGuildFromJsonToMemo{
    {"ID", &GuildClass::ID},
    {"sceneID", &GuildClass::sceneID},
    {"node", &GuildClass::node},
    {"parentNode", &GuildClass::parentNode},
    {"person", &GuildClass::person},
    {"dialog", &GuildClass::dialog},
    {"effect", &GuildClass::effect},
    {"forceTouchTarget", &GuildClass::forceTouchTarget},
    {"dialogPos", &GuildClass::dialogPos},
};
