// The player's company in the result: her own figure, what pets and outfit have added, and the pet that digs diamonds.
#include "data/level/LevelWindows.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Sums.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/shieldLayer.h"
#include "levelui/result/Motions.h"
#include "levelui/result/ResultLayout_UI.h"

namespace {

constexpr Color Clay{168, 82, 60};
constexpr Vec2 Left{0, 0.5f};
constexpr Vec2 DiamondPlace{0.06f, 0.95f};
// The parts that drop in and leave together. They are looked up by these names and dereferenced
// unchecked, so createPetAnimation has to have made each of them first.
constexpr const char* DiamondBox[]{"bgBase", "diamondIcon", "diamondLabel"};

// For panels made with opacity 0. They stay unseen for two seconds, and layoutDisAppear has to
// stop this action, or a panel on its way out could fade in again.
ActionPtr fadeInLater() { return sequence(delay(2), easeSineIn(fadeIn(0.5f))); }

// Only the pointer is captured, so the name must outlive the action. The callers pass literals.
ActionPtr sound(const char* file) {
    return call([file] { AudioMgr::playEffect(file); });
}

void createBuffItemLayout(const Canvas& list, size_t index, const BuffDetail& line) {
    const Canvas c(list.panel("item" + std::to_string(index), {.height = 0.043f, .width = 0.22f, .z = 1}));
    c.item("pet", "ResultLayout_buffLayout_pet_" + line.id + ".png", {.at = {0.031f, 0.021f}, .height = 0.043f});
    c.text("detail", line.text(),
           {.at = {0.063f, 0.023f},
            .height = 0.031f,
            .anchor = Left,
            .font = {Fonts::Round},
            .color = Clay,
            .shrink = 0.16f});
}

// Lifts the part by 0.2 units, lets it fall to 0.1 below its place and brings it back up. The
// targets are all reckoned from the place read at the start, so the part ends exactly where it was
// laid out.
void diamondCaseAction(Node& part) {
    const Vec2 place = part.position(), up{0, unitHeight()};
    part.setPosition(place + up * 0.2f);
    part.runAction(sequence(easeOut(moveTo(0.2f, place - up * 0.1f), 2), easeIn(moveTo(4 / 30.f, place), 2)));
}

// Dips by 0.08 units, then shoots to 0.3 above its place. From a height of 0.95 that is 1.25,
// beyond the upper edge. It takes 0.2 seconds, well within the pause before the settlement.
void diamondCaseRemoveAction(Node& part) {
    const Vec2 place = part.position(), up{0, unitHeight()};
    part.runAction(
        sequence(easeIn(moveTo(5 / 30.f, place - up * 0.08f), 2), easeIn(moveTo(1 / 30.f, place + up * 0.3f), 2)));
}

}  // namespace

void ResultLayout_UI::SpineAction() {
    const auto listed =
        findBy(readUserSkinPosInfoJson("ResultLayout_userPosInfo.json"), &userSkinPosInfoClass::ID, g_player_usingSkin);
    // An outfit that isn't listed gets this middling place and size. With it the figure stands at
    // 0.253 and -0.102 in the frame, at a scale of 0.0001665.
    const userSkinPosInfoClass place = listed ? *listed : userSkinPosInfoClass{"", 0.505f, 0.4f, 0.333f};
    Layout& frame =
        Canvas(*this).box("chefrodAnimation", {.at = {0.447f, 0.645f}, .height = 0.884f, .width = 1.329f, .z = PartZ});
    frame.setClipping(true);

    const std::string mood = isWin ? "win_" : "lose_";
    Skeleton* const figure = Canvas(frame).figure(
        "chefrodAnimation", "Usher_" + g_player_usingSkin, mood + "0",
        {.at = {0.758f - place.x, 0.298f - place.y}, .z = 9, .opacity = 0, .scale = place.scale * 0.0005f});
    if (!figure) return;
    // Plays the mood's opening movement once and queues the looping one behind it. A voice of "0"
    // means silence.
    const auto speak = [figure, mood, voice = resultVoice(isWin, finishStar >= starSlotCount)] {
        if (voice != "0") AudioMgr::playEffect(voice + ".mp3");
        figure->setAnimation(0, mood + "1", false);
        figure->addAnimation(0, mood + "2", true);
    };
    // The figure is made transparent and appears at once after the delay, already shrunk to half
    // size by the step of 0 seconds. The first swelling takes 0.33 seconds, so she speaks about
    // 1.56 seconds after a win and 0.6 after a loss.
    figure->runAction(
        sequence(delay(isWin ? 1.2333333f : 0.267f), fadeIn(0),
                 swelling(*figure, {{0, 0.5f}, {0.099f, 0.8f}, {0.132f, 1.2f}, {0.066f, 1.05f}, {0.033f, 1}}),
                 call(speak), swelling(*figure, {{0.132f, 1.05f}, {0.132f, 1}})));
}

void ResultLayout_UI::createPetBuffLayout() {
    const std::vector<BuffDetail> lines = getPetBuff();
    Layout& panel = Canvas(*this).panel(
        "petBuffLayout",
        {.at = {0.216f, 0.799f}, .height = 0.136f, .width = 0.318f, .z = PartZ, .opacity = 0, .turned = -11});
    const Canvas c(panel);
    // No buffs still need one row, for the line that says so. Beyond four the background grows no
    // further and the list has to be scrolled.
    const int rows = std::clamp(int(lines.size()), 1, 4);
    // Rounded down to whole pixels: with a unit of 720, 31.68 becomes 31. The background's height
    // is a multiple of this.
    const float rowHeight = std::floor(0.044f * c.unit()) / c.unit();
    c.picture("bg", "ResultLayout_buffLayout_BG" + std::to_string(rows) + ".png",
              {.at = {0.159f, 0.136f}, .height = 0.092f + float(rows) * rowHeight, .anchor = {0.5f, 1}});
    if (lines.empty())
        c.text("noBuffLabel", getLanTextByCode("gui_noPetBuff_tips"),
               {.at = {0.164f, 0.046f}, .height = 0.031f, .font = {Fonts::Round}, .color = Clay, .shrink = 0.25f});

    ListView& list = c.list("sv", {.at = {0.169f, -0.011f}, .height = 0.168f, .width = 0.227f, .z = 1});
    for (size_t i = 0; i < lines.size(); ++i) createBuffItemLayout(c.in(list), i, lines[i]);
    // The list may be captured by reference because it lies inside the panel that runs the action.
    // It scrolls to its end once the panel has faded in, after 2.5 seconds.
    panel.runAction(sequence(fadeInLater(), call([&list] { list.scrollTo(0, 100, 0.5f); })));
}

void ResultLayout_UI::createClothBuffLayout() {
    std::vector<std::string> lines;
    for (const BuffDetail& line : getClothBuff()) lines.push_back(line.text());
    Layout& panel = Canvas(*this).panel(
        "clothBuffLayout", {.at = {0.501f, 0.155f}, .height = 0.065f, .width = 0.391f, .z = PartZ, .opacity = 0});
    const Canvas c(panel);
    Sprite& face = c.item("avatar", "avatar_" + g_player_usingSkin + ".png", {.at = {0, 0.043f}, .height = 0.062f});
    Label& words =
        c.text("desc", lines.empty() ? getLanTextByCode("gui_noClothBuff_tips") : utils::strVecJoin(lines, ","),
               {.at = {0, 0.04f},
                .height = 0.042f,
                .anchor = Left,
                .font = {Fonts::Round},
                .outline = {2, {210, 39, 0}},
                .sample = "placeHolder"});
    constexpr float Room = 0.37f;  // up to the buttons
    // Has to come before the row is laid out, which places the words beside the face by their
    // final width.
    if (words.boundingBox().width > Room * c.unit()) c.fit(words, 0, Room);
    c.row({&face, &words}, 0.02f);
    panel.runAction(fadeInLater());
}

// --- The pet that digs ----------------------------------------------------------------------------------------------

void ResultLayout_UI::createPetAnimation() {
    const Canvas c(*this);
    c.picture("bgBase", "ResultLayout_UI_DiamondsResBase.png",
              {.at = DiamondPlace, .height = 0.078f, .anchor = Left, .z = PartZ});
    c.picture("diamondIcon", "diamond.png", {.at = DiamondPlace, .height = 0.078f, .z = PartZ});
    // bookRewards has added the diamonds already, so they are taken off again for the start: a
    // balance of 40 with 3 dug up begins at 37, and flyDiamonds counts it back up.
    c.text("diamondLabel", std::to_string(utils::difference(g_player_diamond, g_game_petAddDiamond)),
           {.at = {0.28f, 0.95f}, .height = 0.038f, .z = PartZ, .outline = {2, Cocoa}});
    for (const char* name : DiamondBox) diamondCaseAction(*child(name));
    createShieldLayer(this, 10, "petShield", contentSize().center());
    Node& shield = *child("petShield");  // it runs the show: the window's own actions may be stopped
    shield.setOpacity(0);
    c.figure("pet", "pet-200000-skill", "1-ent", {.at = {0.889f, 0.24f}, .height = 0.4993625f, .z = 10}, false);

    // The pet is looked up when the movement is due, not when the sequence is built, so a pet that
    // is gone by then is passed over.
    const auto petPlays = [this](const char* movement) {
        return call([this, movement] {
            if (Skeleton* const pet = child<Skeleton>("pet")) pet->setAnimation(0, movement, false);
        });
    };
    const auto boxLeaves = [this] {
        for (const char* name : DiamondBox) diamondCaseRemoveAction(*child(name));
    };
    // Removes the very node whose sequence calls it, so it has to be the last step there.
    const auto settle = [this] {
        removeChild("petShield");
        removeChild("pet");
        createSettlementLayout();
    };
    // Runs beside the sequence below and has to be the shorter one. Its last sound comes at 5.6
    // seconds, and settle removes the shield, and this sequence with it, at about 5.77.
    shield.runAction(sequence(sound("se_pet_skill_move.mp3"), delay(1.6f), sound("se_pet_skill_rummage.mp3"),
                              delay(0.7333333f), sound("se_pet_skill_lift.mp3"), delay(3.2666667f),
                              sound("se_pet_skill_move.mp3")));
    shield.runAction(sequence(delay(3), call([this] { flyDiamonds(); }), petPlays("1-breath"), delay(2),
                              petPlays("1-exit"), call(boxLeaves), delay(0.7666667f), call(settle)));
}

void ResultLayout_UI::flyDiamonds() {
    const Canvas c(*this);
    Label& balance = *child<Label>("diamondLabel");
    const int flying = std::min(g_game_petAddDiamond, MostFlying);
    for (int i = 0; i < flying; ++i) {
        const float wait = 0.1f * float(i);
        Sprite& diamond = c.picture("diamond" + std::to_string(i), "diamond.png",
                                    {.at = {0.822f, 0.367f}, .height = 0.078f, .z = 11});
        // The flight starts after 5/30 seconds and takes 13/30, so a diamond reaches the box 0.6
        // seconds after its wait. That is when the balance below changes. The last 4/30 seconds
        // only shrink it before it is removed.
        diamond.runAction(
            sequence(delay(wait),
                     spawn(swelling(diamond, {{5 / 30.f, 0.85f}, {13 / 30.f, 1}, {4 / 30.f, 0.7f}}),
                           sequence(delay(5 / 30.f), easeIn(moveTo(13 / 30.f, c.point(DiamondPlace)), 2))),
                     removeSelf()));
        // Diamonds not yet counted in the balance. Of 3, the arrivals leave 2, 1 and 0. Of 60 only
        // 50 fly: the 49th leaves 11, and the last one brings in all the rest.
        const int underWay = i + 1 == flying ? 0 : g_game_petAddDiamond - (i + 1);
        const auto arrive = [&balance, underWay] { balance.setText(std::to_string(g_player_diamond - underWay)); };
        utils::runInDelay(arrive, wait + 0.6f, &balance);
    }
}
