// The settings: music and sounds, how many taps throw a dish away, gift codes, the agreements, deleting the account.
#pragma once

#include <array>

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

class SettingLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<SettingLayout_UI> create() { return make<SettingLayout_UI>(); }
    bool init() override;
    void update(float) override;

    void createShareLayout();  // a page with a fixed picture to share, which no button opens

  private:
    void loadFixedResources();
    void createSettingLayout();
    void createDropSwitch(const Canvas& c);
    void createButtons(const Canvas& c);
    void close(const std::string& formerName);
    void TipsLayer(const std::string& text) const;

    // Row 0 is the music, row 1 the sounds.
    void createVoiceSettingLayout();
    void tickBtnTouch(size_t row);
    void voiceChooseTouch(size_t row, int cube);
    void setStep(size_t row, int step);

    void createReadAgreementLayout();
    void createReadSecretLayout();
    void popupRedeemCodeLayout();
    void popupDeleteAccountLayout();
    void popupConfirmDeleteLayout();
    static void shareGame(int target);

    std::array<bool, 2> _soundOn{};
    std::array<int, 2> _volumeSteps{};
};
