/*
 * Binds the keys of JSON data to the fields of four records. Such a table is called with a file
 * name and gives back the rows as a list. Nothing is kept here, and the quoted keys have to match
 * the data, whatever the fields are called.
 */
#include "data/town/TownPeople.h"

const Table<MapDecorateArea> readMapDecorateAreaFromJsonToMemo{
    {"ID", &MapDecorateArea::ID},       {"ori", &MapDecorateArea::ori}, {"decorate", &MapDecorateArea::decorate},
    {"x", &MapDecorateArea::x},         {"y", &MapDecorateArea::y},     {"name", &MapDecorateArea::name},
    {"stars", &MapDecorateArea::stars},
};

const Table<DecoTileClass> readDecoTileInfoFromJsonToMemo{
    {"ID", &DecoTileClass::ID},
    {"name", &DecoTileClass::name},
    {"scale", &DecoTileClass::scale},
    {"price", &DecoTileClass::price},
};

// The columns need braces of their own here because a log mode comes before them.
const Table<MapPersonDecoClass> readMapPersonDecoInfoFromJsonToMemo{
    ReadLog::checked,
    {
        {"ID", &MapPersonDecoClass::ID},
        {"scale", &MapPersonDecoClass::scale},
        {"x", &MapPersonDecoClass::x},
        {"y", &MapPersonDecoClass::y},
        {"zorder", &MapPersonDecoClass::zorder},
        {"decoID", &MapPersonDecoClass::decoID},
    },
};

// Several columns, such as `timePoint` and `isLoop`, arrive as text and are not converted on
// reading.
const Table<mapPersonClass> readMapPersonInfoJson{
    ReadLog::tagged,
    {
        {"actionID", &mapPersonClass::actionID},
        {"areaID", &mapPersonClass::areaID},
        {"preAreaID", &mapPersonClass::preAreaID},
        {"lock", &mapPersonClass::lock},
        {"personID", &mapPersonClass::personID},
        {"specialPersonID", &mapPersonClass::specialPersonID},
        {"actionPoint", &mapPersonClass::actionPoint},
        {"actionName", &mapPersonClass::actionName},
        {"timePoint", &mapPersonClass::timePoint},
        {"isLoop", &mapPersonClass::isLoop},
    },
};
