// An outfit or a pet as the shop describes it.
#pragma once

#include <string>

#include "data/Table.h"

struct SkinClass {
    std::string ID;  // also that of the goods that sell it
    std::string name;
    std::string portraitID;     // the avatar that comes with it
    std::string portraitWinID;  // and the avatar's frame
    std::string shopDes;
};

struct AvatarFrameClass {
    std::string ID;
};

extern const Table<SkinClass> readSkinClassInfo;  // clothesIDLan<code>.json, petsShopIDLan<code>.json
extern const Table<AvatarFrameClass> readAvatarFrameClassInfo;
