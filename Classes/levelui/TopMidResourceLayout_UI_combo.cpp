// The ring that runs empty between two serves, and the burst that rises from a customer when a combo pays.
#include "frame/basics/Texts.h"
#include "frame/globals/LevelPlay.h"
#include "level/rules/Customers.h"
#include "levelui/TopMidResourceLayout_UI.h"

namespace {

struct Lettering {
    Color fill, outline;
    Size box;
};
constexpr Lettering Gold{{249, 196, 50}, {112, 61, 0}, {0.146f, 0.053f}};
// The rows are for the first paid combo, the next one, and all beyond. The first has no box, since
// its words are drawn as a plain label and not by createLabel2.
constexpr std::array<Lettering, 3> ByCombo{{
    {{55, 217, 244}, {22, 63, 129}, {}},
    {{250, 69, 252}, {133, 17, 111}, {0.163f, 0.047f}},
    {Gold.fill, Gold.outline, {0.195f, 0.049f}},
}};

// Coloured letters in a white rim.
Node& createLabel2(const Canvas& c, const char* name, const std::string& text, const Lettering& look, Vec2 at, int z) {
    // The white layer has clear letters and a wider rim and lies under the coloured one, so it
    // shows as an edge round the letters.
    return c.layeredText(
        name, text, {.at = at, .height = look.box.height, .width = look.box.width, .z = z, .font = {Fonts::Title, 30}},
        look.box.height,
        {{"createLabel1", {.z = 3, .color = look.fill, .outline = {2, look.outline}}},
         {"create222", {.z = 2, .color = White.withAlpha(0), .outline = {4, White}}}});
}

void comboLabelAction(const Canvas& c, Node& label) {
    // All three run at once over a second, but the burst that holds the label is removed after 0.6
    // seconds, so they are seen for about three fifths of their way.
    label.runAction(spawn(fadeOut(1), scaleTo(1, 1.25f), moveBy(1, c.point({0, 0.1f}))));
}

void goldDownAction(const Canvas& c, Node& coin, float index) {
    // The index is reckoned with: coin 0 first moves 0.035 to the left, while coin 1 starts 0.01
    // seconds later and moves 0.035 - 0.02 = 0.015 to the left and 0.02 up. Both then fall by 0.15
    // while they fade.
    coin.runAction(
        sequence(delay(index * 0.01f),
                 spawn(moveBy(0.3f, c.point({0.02f * index - 0.035f, 0.02f * index})), orbitFlip(0.3f, -90, 270)),
                 spawn(moveBy(0.3f, c.point({0, -0.15f})), fadeOut(0.3f), orbitFlip(0.3f, 0, 180))));
}

}  // namespace

void TopMidResourceLayout_UI::createComboLayout() {
    const Canvas panel = Canvas(*this).with({Fonts::Plain, 10});
    const Canvas c =
        panel.in(panel.box("comboLayout", {.at = {0.415f, 0.934f}, .height = 0.12f, .width = 0.12f, .z = 9}));
    c.picture("comboBase", "TopMidResourceLayout_UI_comboBase.png", {.at = c.middle(), .height = 0.106f, .z = 2});
    _comboRing = &c.put("loadingRadial", ProgressTimer::create("TopMidResourceLayout_UI_comboFull.png"),
                        {.at = c.middle(), .height = 0.108f, .z = 3});
    _comboRing->setReversed(true);
    _comboLabel = &c.text("comboLabel", std::to_string(g_combo),
                          {.at = c.middle(), .height = 0.036f, .z = 3, .outline = {1, Brown}});
}

void TopMidResourceLayout_UI::update(float seconds) {
    // While play stands still, the combo's clock does too.
    if (!g_game_playing) return;
    if (_comboTimeLeft > 0) {
        _comboTimeLeft -= seconds;
        if (_comboTimeLeft <= 0) endCombo();
    }
    // _comboEndurance must not be 0. With 3 seconds of it and 1.5 left the ring stands at 50
    // percent; once the time has run out, endCombo has already set it to 0, so the ring gets no
    // negative percent.
    _comboRing->setPercent(100 * _comboTimeLeft / _comboEndurance);
}

void TopMidResourceLayout_UI::endCombo() {
    g_combo = 0;
    _comboTimeLeft = 0;
    _comboLabel->setText("0");
    _comboRing->setPercent(0);
}

void TopMidResourceLayout_UI::createComboEffect(Vec2 at) {
    // g_combo must already count this serve, since it is only shown here. Unless
    // g_comboTimeReduceOn is set the clock isn't refilled, and the next update in play draws the
    // ring from the time that was left.
    if (g_comboTimeReduceOn) _comboTimeLeft = _comboEndurance;
    _comboRing->setPercent(100);
    _comboLabel->setText(std::to_string(g_combo));
    if (g_combo >= FirstPaidCombo) createComboLabelLayout(g_combo, at);
}

void TopMidResourceLayout_UI::createComboLabelLayout(int combo, Vec2 at) {
    Layout& burst = Canvas(*this).box("ComboLabelLayout", {.at = at, .height = 0.278f, .width = 0.35f, .z = 9});
    // Each burst is a node of its own and takes its parts with it when it goes, so the bursts of
    // quick serves can overlap.
    burst.runAction(sequence(delay(0.6f), removeSelf()));
    const Canvas c(burst);

    // The combo must be at least FirstPaidCombo, as createComboEffect sees to: a negative
    // difference would turn into a huge size_t and pick the last row. FirstPaidCombo + 1 gives row
    // 1, and + 5 is held at row 2.
    const Lettering& look = ByCombo[std::min(size_t(combo - FirstPaidCombo), ByCombo.size() - 1)];
    const std::string words = std::to_string(combo) + getLanTextByCode("gui_Game_Scene_Float_Combo");
    if (combo == FirstPaidCombo) {
        comboLabelAction(c, c.text("comboLabel", words,
                                   {.at = {0.17f, 0.13f},
                                    .height = 0.073f,
                                    .z = 2,
                                    .font = {Fonts::Title, 10},
                                    .color = look.fill,
                                    .outline = {1, look.outline}}));
    } else {
        comboLabelAction(c, createLabel2(c, "labelLayout2", words, look, {0.135f, 0.138f}, 10));
        if (Particles* const coins =
                c.particles("particle", "coinsParticle2_1.plist", {.at = {0.131f, 0.138f}, .z = 9})) {
            coins->setScale(0.2f);
            // If no frame is found, the particles keep the picture they already have.
            if (const FramePtr coin = frames::get(coinPicture("coin.png"))) coins->setFrame(coin);
        }
    }
    comboLabelAction(
        c, createLabel2(c, "labelLayout3", "+ " + std::to_string(comboBonus(combo)), Gold, {0.155f, 0.088f}, 2));

    const std::string coin = coinPicture("TopMidResourceLayout_UI_goldIcon.png");
    c.picture("goldIcon2", coin, {.at = {0.296f, 0.088f}, .height = 0.055f, .anchor = {1, 0.5f}, .z = 2})
        .runAction(spawn(fadeOut(0.5f), scaleBy(0.5f, 0.07f / 0.055f), moveBy(0.5f, c.point({0, 0.1f}))));
    Sprite& sweep = c.picture("sweepLight", "TopMidResourceLayout_UI_sweepLight.png",
                              {.at = {0.156f, 0.145f}, .z = 1, .opacity = 0});
    sweep.setScale(0);
    sweep.runAction(sequence(spawn(fadeIn(0.2f), scaleTo(0.2f, 1.5f)), spawn(fadeOut(0.2f), scaleTo(0.2f, 1.8f))));
    for (const float index : {0.f, 1.f})
        goldDownAction(c, c.picture("goldIcon", coin, {.at = {0.175f, 0.198f}, .height = 0.062f, .z = 3}), index);
    c.picture("backLight", "TopMidResourceLayout_UI_effect5.png", {.at = {0.175f, 0.198f}, .height = 0.262f});
}
