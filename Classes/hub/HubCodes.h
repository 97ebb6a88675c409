// The numbers by which the server and the tables know what the hub offers.
#pragma once

// Rows of ActivityInfo.json, and the server's activities.
namespace Activity {
enum Code {
    SavingPot = 1,
    RecommendedGift = 2,
    RechargeRewards = 3,
    SignInEvent = 4,
    Championship = 5,
    IceCreamDay = 6,
    Gacha = 7,
    FoodCollector = 8,
    DiamondAd = 9,
    MeetInTown = 10,
    FoodFestival = 11,
    Link = 12,
    NoticeBoard = 13,
};
}

// Story tasks, by what is open once they are done.
namespace StoryTask {
inline constexpr const char* Building = "4000";
inline constexpr const char* TaskButton = "4001";
inline constexpr const char* Arrivals = "4003";  // the sign-in and the rankings greet the player
inline constexpr const char* WholeHub = "10002";
}  // namespace StoryTask

inline constexpr int ShopForDiamonds = 3;  // of `g_shop_classifyIndex`

inline constexpr int AboveAllWindows = 2147483646;  // for a small one that brings its own dark backdrop

// Heights in the hub's scene, from below. The interface, the level chooser and most shields share one.
namespace HubZ {
inline constexpr int UnderInterface = 999998;
inline constexpr int Interface = 999999;
inline constexpr int Window = 1000000;
inline constexpr int Loading = 9999999;
inline constexpr int Warning = 99999999;
}  // namespace HubZ
