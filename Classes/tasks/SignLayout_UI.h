// The week of daily gifts. A tap on today's claims it; the hub hears the answer and opens the window once more, behind
// the reward.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

class SignLayout_UI : public BaseLayout {
  public:
    static constexpr const char* ArrivalTask = "SignIn";

    // With nothing on it yet: `CreateSignLayout` or `createGetRewardLayout` follows.
    static std::shared_ptr<SignLayout_UI> create() { return make<SignLayout_UI>(); }
    bool init() override;

    void CreateSignLayout();
    void createGetRewardLayout(int diamonds, int coins = 0);  // the week shows when the reward has been seen
    static int coinsOf(int day);                              // that it gives, from 1

    void stampLastSignedDay() { --todayIndex; }  // for the player to see it fall
    void stampToday() { signMarks.at(size_t(todayIndex - 1)) = true; }

    // The popup queue knows whether the sign-in still holds the hub. Whatever may end it says so with `finishSignIn`:
    // the first time lets the hub go on to the next popup, and later the player may be anywhere.
    static bool isUnderWay();
    static void finishSignIn();
    static void askForEvents();  // that signing in counts for

  private:
    enum Claim { Plain = 1, Doubled = 2 };

    void loadFixedResources();
    bool isSigned(int day) const { return day >= 1 && day <= int(signMarks.size()) && signMarks[size_t(day - 1)]; }
    void createAdButton(const Canvas& c);
    void CreateInnerLayout();
    void CreateDayLayout(const Canvas& c, int day);
    void offerWayOut();
    void GetBtnEvent();
    void watchAd();
    void claim(Claim how);
    void close();

    std::vector<bool> signMarks;
    int todayIndex = 1;  // from 1
    bool _showsReward = false;
    bool _claiming = false;
};
