/*
 * Builds the title picture with its characters, logo and small print. `createBeginLayout` lays a
 * cover whose action raises `g_login_createScene`; `createSceneLayout` does the actual building,
 * in a box that replaces an earlier one. The characters enter through `duangduangAction`, the same
 * bounce that `spineDuangAction` uses before it swaps a placeholder for a figure. The scroll view
 * with the stars hangs on the screen itself, beside the title's box and not in it.
 */
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Build.h"
#include "frame/globals/Screens.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/GameHelper.h"
#include "login/SingleLoadingBarLayout_UI.h"

namespace {

// Who pops up on the title picture: a figure with its animation, or a picture.
struct Character {
    const char* name;
    // Seconds before it pops up: 16 / 60 is about 0.27.
    float delay;
    // The middle of the lower edge for a picture, in units of the screen's height like the other
    // places here.
    Vec2 feet;
    float height;
    // Null means a picture, whose file name is made from `name`; `animation` is read only when
    // this is set.
    const char* figure = nullptr;
    const char* animation = nullptr;
};

// From the back to the front.
constexpr Character Cast[] = {
    {"susan", 16 / 60.f, {1.165f, 0.265f}, 0.27f},
    {"lina", 0.2f, {0.64f, 0.325f}, 0.25f},
    {"angel", 4 / 60.f, {0.115f, 0.2f}, 0.32f},
    {"evan", 8 / 60.f, {1.335f, 0.2f}, 0.32f},
    {"molly", 0, {1.665f, 0.16f}, 0.33f},
    {"usher", 0, {0.43f, 0.085f}, 0.56f, "Usher", "normal"},
    {"girl", 0.4f, {1.5f, 0.095f}, 0.37f, "girl", "animation"},
};

constexpr float LogoHeight = 0.2505f;
constexpr float LogoLoopsAfter = 7;
constexpr Color Brown{103, 69, 54};

// The channel is added only when there is one, so no dot is left at the end: with a channel "abc"
// the text closes with "android.abc", without one with "android".
std::string versionText() {
    std::vector<std::string> parts{
        g_Major_VersionCode,          g_Major_sys_versionCode, g_Res_versionCode, g_areaCode, g_Area_major_versionCode,
        g_Area_major_sys_versionCode, g_Bug_versionCode,       g_versionCode,     "android"};
    if (const std::string channel = GameHelper::getChannel(); !channel.empty()) parts.push_back(channel);
    return getStartLanTextByCode("gui_Login_Text_Version") + utils::strVecJoin(parts, ".");
}

}  // namespace

// An empty cover, which has the title built once the screen is on the stage.
void SingleLoadingBarLayout_UI::createBeginLayout() {
    detectAndRemoveChild(this, "BeginLayout");
    adviceLayoutAction(&canvas().box("BeginLayout", {.z = 999997}));
}

// The shield goes, the flag goes up, and the cover takes itself away, so one cover raises the flag
// once.
void SingleLoadingBarLayout_UI::adviceLayoutAction(Node* cover) {
    cover->runAction(sequence(call([this] {
                                  removeChild("shieldLayer");
                                  g_login_createScene = true;
                              }),
                              removeSelf()));
}

void SingleLoadingBarLayout_UI::createSceneLayout() {
    detectAndRemoveChild(this, "SceneLayout");
    Layout& scene = canvas().box("SceneLayout", {});
    const Canvas c = canvas().in(scene);
    c.picture("baseSpr", "loginBG.jpg", {.at = c.middle(), .height = 1});
    for (const Character& who : Cast) {
        const std::string picture = std::string("Temp_LoadResourceLayout_") + who.name + ".png";
        // Both arms must give the same pointer type, hence the cast. `duangduangAction` passes
        // over a null node.
        duangduangAction(
            who.figure ? c.figure(who.name, who.figure, who.animation, {.at = who.feet, .height = who.height, .z = 2})
                       : static_cast<Node*>(&c.picture(who.name, picture,
                                                       {.at = who.feet, .height = who.height, .anchor = {0.5f, 0}})),
            who.delay);
    }
    logoSpineAction(&scene);
    createSmallPrint(c);

    ScrollView& stars = canvas().scroll(
        "loadSv",
        {.at = {0.215f, 0.077f}, .height = 0.048f, .width = 1.4675f, .anchor = {0, 0.5f}, .z = 3, .hidden = true},
        Canvas::Direction::Horizontal);
    stars.setTouchEnabled(false);
    // Twice the view's width of 1.4675, so the jump to the right shows the right half.
    stars.setInnerSize(c.size(2.935f, 0.055f));
    stars.jumpToRight();
    c.in(stars).particles("m_emitter1", "LoadResourceLayout_UI_starsParticle.plist",
                          {.z = 4, .hidden = true, .turned = -90, .scale = 0.25f / 269.865082f});
}

// Only the domestic edition gets the advice, the publication lines and the link; the version text
// is drawn in both cases.
void SingleLoadingBarLayout_UI::createSmallPrint(const Canvas& c) const {
    if (domestic) {
        const auto line = [&c](const char* name, const char* key, float y) {
            c.text(name, getStartLanTextByCode(key),
                   {.at = {0.889f, y}, .height = 0.0255f, .z = 9, .outline = {1, Brown}});
        };
        line("titleLabel", "gui_Login_Text_Health_Play_Advice", 0.083f);
        line("tipLabel", "gui_Login_Text_Publication_Information", 0.054f);
        line("tipLabel2", "gui_Login_Text_Isbn", 0.025f);
        // Lies at the height of the last line and one layer below its text. The address is read
        // from the settings at the press, not when the screen is built.
        c.panel("link", {.at = {1.3f, 0.025f}, .height = 0.045f, .width = 0.43f, .z = 8},
                [] { GameHelper::openWebPage(settings::getText("filingRegisterUrl")); });
    }
    c.text("tipLabel", versionText(),
           {.at = {0.01f, 0.99f}, .height = 0.0285f, .anchor = {0, 1}, .z = 9, .outline = {1, Brown}});
}

// Languages 2 and 3 start with a taller logo, 0.2898 against 0.2505, set a little further left.
// The loop that follows has `LogoHeight` for every language but keeps the place.
void SingleLoadingBarLayout_UI::logoSpineAction(Node* scene) {
    AudioMgr::playEffect("se_mainLoadingAnima_Logo_tolvane.mp3");
    const bool longName = g_languageCode == 2 || g_languageCode == 3;
    const std::string logo = figureOfLanguage("LogoLan");
    const Vec2 at{longName ? 1.365f : 1.405f, 0.785f};
    Canvas(*scene).figure("logo", logo, "start", {.at = at, .height = longName ? 0.2898f : LogoHeight, .z = 6}, false);
    // The wait is given to `scene` and not to the screen, because `createSceneLayout` can replace
    // that box before the seven seconds are over.
    utils::runInDelay(
        [scene, logo, at] {
            scene->removeChild("logo");
            Canvas(*scene).figure("logo", logo, "circulation", {.at = at, .height = LogoHeight, .z = 6});
        },
        LogoLoopsAfter, scene);
}

void SingleLoadingBarLayout_UI::duangduangAction(Node* node, float wait, std::function<void()> then) {
    if (!node) return;
    // Read before the node shrinks to nothing, or every later step would aim at 0. A node at scale
    // 0.5 goes from 0 to 0.675, then 0.425, then 0.5, in 0.55 seconds after the wait.
    const float scale = node->scale();
    node->setScale(0);
    // An empty `then` becomes a delay of zero, so the sequence has a last step either way.
    node->runAction(sequence(delay(wait), scaleTo(0.3f, 1.35f * scale), scaleTo(0.15f, 0.85f * scale),
                             scaleTo(0.1f, scale), then ? call(std::move(then)) : delay(0)));
}

void SingleLoadingBarLayout_UI::spineDuangAction(Node* placeholder, float wait, const std::string& skeleton, float,
                                                 const std::string& animation, Vec2 position) {
    // The lambda runs long after this call has returned, so it holds copies of the names and the
    // place. With a null placeholder it never runs, and no figure appears.
    duangduangAction(
        placeholder, wait, whileOnStage(*this, [=, this] {
            if (Node* const scene = child("SceneLayout"))
                Canvas(*scene).figure(
                    skeleton, skeleton, animation,
                    {.at = position * (1 / unitHeight()), .height = skeleton == "girl" ? 0.4995f : 1.278552f, .z = 6});
            placeholder->removeFromParent();
        }));
}
