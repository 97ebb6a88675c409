// Ads: which places of the game may offer one now, and the player's reward when a video was watched to its end.
//
//     if (AdManager::getInstance()->canPlay(5)) ...
//     AdManager::getInstance()->play(5, 600, [] { ... });  // called when it was watched; hold the window weakly
#pragma once

#include <functional>
#include <map>
#include <string>

class AdManager {
  public:
    // Places that offer ads, as the server numbers them.
    enum Place {
        Stamina = 1,
        LuckyWheel = 2,
        ContinueLevel = 3,
        SignIn = 4,
        LevelResult = 5,
        FreeDiamonds = 6,
        MysteryGift = 7,
        ShopItem = 8,
        AroundLevels = 9,  // fills the screen, without a reward
        PausedLevel = 10,  // a banner
    };

    static AdManager* getInstance();
    static bool _adDataFilled;  // the server has told of its ads
    void init();                // the wait for the next ad around levels begins now

    void fillAdData(int adID, const std::string& networkID);  // also ends the place's rest
    void setRestTimes(int times) { _restTimes = times; }      // rewarded ads that the player has left
    int getRestTimes(int adID) const;

    bool hasAdInfo(int adID) const { return _ads.contains(adID); }
    int getAdCD(int adID) const;  // seconds that the place still rests; 0 or less when it doesn't
    bool canPlay(int adID) const;

    // Shows a video. When it was watched, the place rests for `restSeconds` and the reward is given, once.
    void play(int adID, int restSeconds, std::function<void()> onReward);
    void play(std::function<void()> onReward);  // the publisher's own video: belongs to no place
    void sdkPlay();                             // it was watched

    void playScreenAd(int adID, std::function<void()> onSuccess, std::function<void()> onFailure);
    bool shouldEnterGameAdPlay() const;  // ever more seldom, and never for new players and for those who pay much
    void playBannerAd(int adID) const;
    void closeBannerAd() const;

    // What the Java side reports.
    void rewardVideoState(int state);
    void screenAdState(int state);

  private:
    struct AdInfo {
        std::string networkID;
        std::int64_t availableFrom = 0;  // seconds since 1970
    };
    struct Reward {
        int adID = 0;
        int restSeconds = 0;
        std::function<void()> give;
        bool earned = false;
    };
    struct ScreenAd {
        std::function<void()> onSuccess, onFailure;
    };
    AdManager();
    void giveEarnedRewardSoon();
    void giveEarnedReward();
    const AdInfo* infoOrTip(int adID) const;

    std::map<int, AdInfo> _ads;
    int _restTimes = 0;
    Reward _reward;
    ScreenAd _screenAd;
    double _lastScreenAd = 0;
    int _screenAdsShown = 0;
};
