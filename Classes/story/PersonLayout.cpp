/*
 * Draws a story figure from a body picture and, where the scale table has a row for it, an
 * expression laid over it. The table is read once in init, before the first figure is made, and
 * each later createPerson replaces the whole picture.
 */
#include "story/PersonLayout.h"

#include "engine/system/Files.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"

const Table<npcScleInfo> readNpcScaleInfoJson{
    {"sprite", &npcScleInfo::sprite},
    {"emo", &npcScleInfo::emo},
    {"x", &npcScleInfo::x},
    {"y", &npcScleInfo::y},
};

bool PersonLayout::init() {
    if (!Layout::init()) return false;
    if (files::exists("spriteEmo.json")) scaleTable = readNpcScaleInfoJson("spriteEmo.json");
    setContentSize(Canvas(*this).size(0.5f, 1));
    setAnchor(Center);
    createPerson("1", 1);
    return true;
}

void PersonLayout::createPerson(const std::string& npcName, int emotion) {
    removeAllChildren();
    if (!frames::has(npcName + ".png")) loadAtlas("spriteEmo" + npcName);
    const std::string number = std::to_string(emotion);
    // Stays 0 when no row fits, and then only the body is drawn. If several rows fit, the last one
    // counts.
    float faceHeight = 0;
    for (const auto& row : scaleTable) {
        if (row->sprite == npcName && row->emo == number) faceHeight = row->y;
    }

    const Canvas c(*this);
    c.picture("createPerson", npcName + ".png", {.height = 1, .anchor = {0, 0}, .z = 1});
    if (faceHeight > 0)
        c.picture("createPerson1", npcName + "_" + number + ".png",
                  {.at = {0, 1}, .height = faceHeight, .anchor = {0, 1}, .z = 2});
}
