// One line of a dialogue: the box, who speaks, and the words as they are typed. It takes no touches.
#pragma once

#include "data/StoryTasks.h"
#include "engine/widgets/Widget.h"

class NoviceGuideLayout : public Layout {
  public:
    static std::shared_ptr<NoviceGuideLayout> create(const StoryTaskOneStep& step) {
        return make<NoviceGuideLayout>(step);
    }
    bool init(const StoryTaskOneStep& step);

    // The typing is the only action that runs on the layer itself.
    void showAllDialog();

  private:
    struct npcDramaEffect {
        std::string npcName;
        int emotionId = 1;
    };

    void createDialogueLayout(const std::string& speaker, bool fadesIn);
    void createSpriteLayer(bool fadesIn);
    void createWordsLabel();
    void showWords(const std::string& text);
    void autoSayWords();

    std::vector<npcDramaEffect> speakers;  // those who show, from back to front
    std::string dialogText;
};
