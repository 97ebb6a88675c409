/*
 * Shows a panel whose one button starts loginQarv. init loads the atlases first, because
 * createContent takes its pictures from them.
 */
#include "login/LoginQarvLayout.h"

#include "account/ChannelLogin.h"
#include "account/Panels.h"
#include "engine/stage/Director.h"
#include "frame/basics/Texts.h"
#include "frame/services/Pictures.h"

void LoginQarvLayout::openLoginLayout() {
    // The name keeps a second panel from opening. LoginScene removes the panel by the same name
    // after a successful channel login, so the two must match. Without a running scene nothing
    // opens.
    if (runningScene() && !runningScene()->child("QarvLogin")) create()->openLayout("QarvLogin", 1000000);
}

bool LoginQarvLayout::init() {
    if (!BaseLayout::init()) return false;
    loadFixedResources();
    createContent();
    return true;
}

void LoginQarvLayout::loadFixedResources() {
    for (const char* atlas : {"LoginScreenLayout_Base", "LoginScreenLayout_Btn", "LoginScreenLayout_Sprite",
                              "LoginScreenLayout_newBtn", "LoginScreenLayout_logo", "LoginQarvLayout_Sprite0"})
        loadAtlas(atlas);
}

void LoginQarvLayout::createContent() {
    const Canvas layer = Canvas(*this).with({panels::Letters, 10});
    const Canvas c = layer.in(layer.box("content", {.z = 1}));
    Layout& mask = c.panel("mask", {});
    const Sprite& bg = c.picture("bg", "LoginQarvLayout_Qarv.png", {.at = c.middle(), .height = 0.752f});
    // The bounding box gives the picture's size as drawn, after scaling to the height above, so
    // the mask covers just the panel.
    mask.setContentSize(bg.boundingBox().width, bg.boundingBox().height);
    panels::titledButton(c, "accountBtn", "LoginScreenLayout_normalBtn.png",
                         getStartLanTextByCode("gui_Login_Btn_Account_Login"),
                         {.at = c.middle(), .height = 0.096f, .z = 2}, loginQarv);
}
