/*
 * Builds the box once, in init: a base, the words and a portrait, taken from the lesson whose ID
 * is g_tutorialIndex.
 */
#include "story/guideLayout.h"

#include "data/ActivityButtons.h"
#include "frame/globals/LevelChoice.h"
#include "frame/windows/Canvas.h"

bool guideLayout::init() {
    if (!Layout::init()) return false;
    setContentSize(Canvas(*this).size(0.713f, 0.321f));
    setAnchor(Center);
    createGuideCaseLayer();
    return true;
}

void guideLayout::createGuideCaseLayer() {
    std::string words = "......", person = "0";
    // Without a matching lesson the dots and person "0" stay; of several, the last one counts.
    for (const auto& lesson : findAll(g_guildData, &GuildClass::ID, g_tutorialIndex)) {
        words = lesson->dialog;
        person = lesson->person;
    }
    // The length is checked first, because as text "0-10" also lies between "0-1" and "0-5".
    const bool tall = person.size() == 3 && person >= "0-1" && person <= "0-5";

    const Canvas c(*this);
    c.picture("caseBase", "tutorial_dialogBase.png", {.at = {0.3565f, 0.1325f}, .height = 0.265f});
    Label& label = c.text("wordLabel", words,
                          {.at = {0.47f, 0.125f},
                           .height = 0.04f,
                           .z = 2,
                           .font = {Fonts::Title, 10},
                           .color = {89, 44, 12},
                           .sample = "A"});
    // The width applies before scaling, hence the division: at scale 0.5 the label gets twice the
    // width.
    label.setDimensions(0.4f * c.unit() / label.scale(), 0);
    c.picture("caseLogo", "person" + person + ".png",
              {.at = {-0.05f, tall ? 0 : 0.02f}, .height = tall ? 0.316f : 0.27f, .anchor = {0, 0}, .z = 1});
}
