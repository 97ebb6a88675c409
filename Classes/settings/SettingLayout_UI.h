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

    // The panel has no field for the name. One that is put there, as "textfield2", renames the player at closing.
    void modifyNickNameBtnTouch();

  private:
    void loadFixedResources();
    void createSettingLayout();
    void createDropSwitch(const Canvas& c);
    void createButtons(const Canvas& c);
    void close();
    TextField* nameField() { return find<TextField>("SettingLayout/textfield2"); }
    void readName(TextField& field);
    void takeTypedName() const;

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
    std::string _pendingName;  // typed, and fit so far
};
