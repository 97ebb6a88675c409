// The portrait of somebody who speaks in the story: a body, and an expression over its upper left corner.
#pragma once

#include "data/Table.h"
#include "engine/widgets/Widget.h"

struct npcScleInfo {
    std::string sprite;  // who
    std::string emo;     // the expression's number
    float x = 0;
    float y = 0;  // how high its picture is, in heights of the body
};

extern const Table<npcScleInfo> readNpcScaleInfoJson;  // spriteEmo.json

class PersonLayout : public Layout {
  public:
    static std::shared_ptr<PersonLayout> create() { return make<PersonLayout>(); }
    bool init() override;  // one unit high
    void createPerson(const std::string& npcName, int emotion);

  private:
    RefList<npcScleInfo> scaleTable;
};
