/*
 * Maps the columns of the outfit, pet and avatar-frame lists onto the fields of their records.
 */
#include "profile/SkinClass.h"

const Table<SkinClass> readSkinClassInfo{
    {"ID", &SkinClass::ID},
    {"name", &SkinClass::name},
    {"portraitID", &SkinClass::portraitID},
    {"portraitWinID", &SkinClass::portraitWinID},
    {"shopDes", &SkinClass::shopDes},
};

const Table<AvatarFrameClass> readAvatarFrameClassInfo{{"ID", &AvatarFrameClass::ID}};
