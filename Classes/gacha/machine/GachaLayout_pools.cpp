// The screens of the two pools.
#include "data/goods/ClothesPetDataMgr.h"
#include "frame/basics/Language.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/services/AudioMgr.h"
#include "gacha/machine/GachaLayout.h"

namespace {

constexpr Vec2 Middle{0.889f, 0.5f};
// One place per card. The number of places also caps the number of cards in createPool1Layout().
constexpr Vec2 CardPlaces[] = {{0.279f, 0.477f}, {0.478f, 0.415f}, {0.678f, 0.477f}, {0.878f, 0.415f}};
constexpr float DrawRest = 2;

}  // namespace

// The order matters. The old screen is removed under the old pool's name, since creating the new
// one changes _curPoolID and with it poolName(). The counter comes last because the new label
// starts with a sample text.
void GachaLayout::onClickChangePoolBtn() {
    detectAndRemoveChild(this, poolName());
    isExclusive() ? createPool1Layout() : createPool2Layout();
    updateRemains();
}

void GachaLayout::createPool1Layout() {
    const Canvas c = Canvas(beginPool(GachaPoolType::Permanent)).with(Fonts::Title);
    addTitle(c, {0.447f, 0.833f}, 0.313f);
    // Six top prizes still give four cards, as there are four places; two prizes give two. Without
    // this limit createPrizeViewLayout() would read past the end of CardPlaces.
    const size_t cards = std::min(_gachaModel->getSSRByPoolID(_curPoolID).size(), std::size(CardPlaces));
    for (size_t i = 0; i < cards; ++i) createPrizeViewLayout(c, i);
    addMachine(c);
}

void GachaLayout::createPool2Layout() {
    // Comes before the outfit is looked up, so that the pool is set and has its background even
    // without outfit data. The arrows lie outside this screen and still lead to the other pool.
    Layout& screen = beginPool(GachaPoolType::Exclusive);
    const int outfitId = _gachaModel->getClothPrize();
    const auto outfit = ClothesPetDataMgr::getClothInstance()->getDataById(outfitId);
    if (!outfit) return;

    const Canvas c = Canvas(screen).with(Fonts::Title);
    // The voice is tied to this screen, so it stops when the player changes pools.
    greetAsOutfit(screen, outfitId);
    // If the animated figure cannot be made, a still picture takes its place.
    if (!c.figure("cloth", "Usher_" + std::to_string(outfitId), "normal",
                  {.at = {0.416f, 0.448f}, .scale = 0.000166f, .track = 1}))
        c.picture("prize", "Gacha_pool2_prize.png", {.at = {0.5f, 0.5f}, .height = 1});
    addTitle(c, {0.447f, 0.835f}, 0.305f);
    c.picture("date", "Gacha_date.png", {.at = {0.167f, 0.62f}, .height = 0.19f});
    c.picture("clothInfoBg", "Gacha_clothInfoBg.png", {.at = {0.666f, 0.218f}, .height = 0.093f});
    c.button("clothDetailBtn", "Gacha_magnifier.png", {.at = {0.782f, 0.182f}, .height = 0.05f},
             [this] { createClothDetailLayout(); });
    c.text("clothTxt", getLanTextByCode("gui_shopLayout_Tab3"),
           {.at = {0.593f, 0.214f}, .height = 0.024f, .outline = {2, {25, 162, 191}}});
    c.text("clothName", outfit->name,
           {.at = {0.707f, 0.214f}, .height = 0.03f, .color = {108, 101, 190}, .shrink = 0.14f});
    c.picture("srBg", "Gacha_srBg.png", {.at = {0.887f, 0.421f}, .height = 0.495f});
    c.picture("srTxt", languagePicture("Gacha_ssr_Lan"), {.at = {0.969f, 0.233f}, .height = 0.056f, .turned = -25});
    c.picture("srPrize1", "Gacha_pool2_srPrize1.png", {.at = {0.869f, 0.496f}, .height = 0.131f});
    c.picture("srPrize2", "Gacha_pool2_srPrize2.png", {.at = {0.912f, 0.357f}, .height = 0.131f});
    addMachine(c);
}

Layout& GachaLayout::beginPool(GachaPoolType pool) {
    // Must be set first: poolName() and poolNumber(), used for the screen's name and its
    // background here and for the pictures added later, are derived from it.
    _curPoolID = pool;
    Layout& screen = Canvas(*this).box(poolName(), {.z = 9});
    Canvas(screen).picture("bg", "Gacha_bg" + poolNumber() + ".png", {.at = Middle, .height = 1});
    return screen;
}

void GachaLayout::addTitle(const Canvas& c, Vec2 at, float height) {
    c.picture("title", languagePicture("Gacha_title" + poolNumber() + "_Lan"), {.at = at, .height = height});
    c.button("descBtn", "Gacha_descBtn" + poolNumber() + ".png", {.at = {0.744f, 0.877f}, .height = 0.088f},
             [this] { createDescWindowLayout(); });
}

void GachaLayout::addMachine(const Canvas& c) {
    const bool exclusive = isExclusive();
    const Canvas::Spec whole{.at = Middle, .scale = 0.0005f, .track = 1};
    // The entrance plays first and idle is queued behind it on track 1, the track onReceiveDraw()
    // later uses for the draw. The node names must stay as they are, since that method finds
    // machine and button by them.
    if (Skeleton* const machine = c.figure(
            "gachaMachine", exclusive ? "GachaMachine_exclusive" : "GachaMachine_permanent", "enter", whole, false))
        machine->addAnimation(1, "idle", true);
    c.figure("gachaButton", "gachaButton", exclusive ? "normal" : "enter", whole, exclusive);

    // Both buttons have to exist before either gets its handler, because each handler limits the
    // two of them.
    Layout &once = createPlayBtn(c, 1), &tenTimes = createPlayBtn(c, 10);
    for (const auto& [button, times] : {std::pair{&once, 1}, {&tenTimes, 10}}) {
        // The copy "times = times" is there because a structured binding cannot be captured
        // directly by every compiler. The references hold because both buttons belong to the same
        // screen and go with it.
        button->onClick([this, &once, &tenTimes, times = times] {
            // A press on either button rests both, so a single draw cannot be followed at once by
            // a tenfold one. The rest begins before the coins are checked, so it also applies when
            // a shortage popup opens.
            limitClick(&once, DrawRest), limitClick(&tenTimes, DrawRest);
            onClickPlayBtn(times);
        });
    }
    c.picture(exclusive ? "fg" : "foreground", "Gacha_pool" + poolNumber() + "_foreground.png",
              {.at = {0, exclusive ? 0.01f : 0}, .height = 0.35f, .anchor = {}});
    c.picture("round", "Gacha_round.png", {.at = {1.196f, 0.069f}, .height = 0.028f});
    // Only a sample text. updateRemains() finds the label by this name and writes the real number,
    // both after init() has built the content and after each change of pool.
    c.text("restTimesLabel", "再转 49 次必出超稀有奖励",
           {.at = {1.256f, 0.071f}, .height = 0.02f, .color = {184, 95, 0}});

    AudioMgr::playEffect("se_gachaMachine_enter.mp3");
    // The page opens at once or with the reply, depending on how long ago the records were last
    // asked for.
    c.button("recordBtn", "Gacha_recordBtn" + poolNumber() + ".png", {.at = {1.676f, 0.096f}, .height = 0.097f},
             [this] { _lottoRecords.open(*this, [this] { createRecordLayout(); }); });
    c.text("recordBtnLabel", getLanTextByCode("gui_gachaLayout_records"),
           {.at = {1.676f, 0.054f},
            .height = 0.029f,
            .outline = {2, exclusive ? Color{32, 135, 198} : Color{237, 82, 102}}});
}

// The pictures are the same whatever the prizes are.
void GachaLayout::createPrizeViewLayout(const Canvas& screen, size_t index) {
    // The index must be below the number of CardPlaces, which createPool1Layout() ensures. The
    // backgrounds alternate while the prize pictures run on: index 0 takes card 1 and prize 1,
    // index 3 takes card 2 and prize 4.
    const Canvas c(screen.panel("prizeViewLayout" + std::to_string(index),
                                {.at = CardPlaces[index], .height = 0.4f, .width = 0.197f}));
    c.picture("bg", "Gacha_demoCard" + std::to_string(index % 2 + 1) + ".png", {.at = {0.099f, 0.2f}, .height = 0.4f});
    Layout& mask = c.box("mask", {.at = {0.098f, 0.2f}, .height = 0.33f, .width = 0.181f});
    // The picture is slightly higher than its frame, 0.332 against 0.33, so what sticks out is cut
    // off.
    mask.setClipping(true);
    Canvas(mask).picture("img", "Gacha_demo_prize" + std::to_string(index + 1) + ".png",
                         {.at = {0.091f, 0.165f}, .height = 0.332f});
}

Layout& GachaLayout::createPlayBtn(const Canvas& screen, int times) {
    // Only 1 is told apart. Any other number would get the name, place and label of the tenfold
    // button.
    const bool once = times == 1;
    Layout& button = screen.panel(
        once ? "onceBtn" : "tenceBtn",
        {.at = once ? Vec2{1.421f, 0.255f} : Vec2{1.422f, 0.147f}, .height = 0.114f, .width = 0.115f, .costly = true});
    const Canvas c = screen.in(button);
    c.picture("bubble", "Gacha_bubble.png", {.at = {0.173f, 0.064f}, .height = 0.053f});
    c.text("label", getLanTextByCode(once ? "gui_gachaLayout_once" : "gui_gachaLayout_tenth"),
           {.at = {0.18f, 0.063f}, .height = 0.029f, .color = {180, 82, 38}, .shrink = 0.11f});
    return button;
}
