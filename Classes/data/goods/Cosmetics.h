// Packs of an outfit, a pet and a theme; the themes of the profile; the frames of avatars.
#pragma once

#include "data/DataMgr.h"

// Colours are texts such as "7F3A00": see utils::strToColor4B.
struct ComboPackData {
    int ID = 0;  // the same as its goods'
    std::string petID;
    std::string clothID;
    std::string profileTheme;
    std::string restTimeLabelColor;
    std::string tagLabelColor;
    std::string tagLabelOutline;
    std::string descTitleColor;
    std::string descTitleOutLine;
    std::string descTitleTxt;
    std::string descColor;
    std::string descOutline;
    std::string rewardNumColor;
    std::string rewardNumOutline;
    std::string moreLabelColor;
    std::string moreLabelOutline;
    std::string priceColor;
    std::string priceOutline;
    std::string petNameColor;
    std::string petNameOutline;
};

struct ProfileThemeData {
    std::string ID;
    std::string name;
    std::string tabBarColor;
    std::string tabBarOutline;
    std::string mainUINameOutline;
    std::string mainUILabelColor;
    int shopItemID = 0;  // the goods that sell it
};

struct AvatarFrameData {
    std::string ID;
    std::string name;
    int score = 0;
    std::string type;
    int inCount = 0;  // 0: doesn't count towards the collection
};

struct ComboPackDataMgr : DataMgr<ComboPackDataMgr, ComboPackData> {
    void init();
};

struct ProfileThemeDataMgr : DataMgr<ProfileThemeDataMgr, ProfileThemeData> {
    void init();
    std::string getNameByID(const std::string& id) const;
    std::string getIDByGoodsID(int goods) const;
};

struct AvatarFrameDataMgr : DataMgr<AvatarFrameDataMgr, AvatarFrameData> {
    void init();
    int getCount() const;  // of the collection
};
