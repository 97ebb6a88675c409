// The clear window over a running story task. It takes every touch and tells the guide of it, and shows what a step
// needs: a dialogue, a picture, a finger that points.
#pragma once

#include "data/StoryTasks.h"
#include "frame/windows/BaseLayout.h"

class NoviceGuideLayout;

class StoryTaskLayout : public BaseLayout {
  public:
    // Null for a task that doesn't exist.
    static std::shared_ptr<StoryTaskLayout> create(int taskId) { return make<StoryTaskLayout>(taskId); }
    bool init(int taskId);
    void update(float) override;

    const StoryTaskGeneralInfo& getTaskInfo() const { return *taskInfo; }
    std::shared_ptr<StoryTaskOneStep> getStepInfoByIndex(int index) const;  // null when there is none
    void allowTouchThrough(bool allow) { setListenersSwallow(!allow); }
    void storyTaskFinishFunc();  // tells the server, and fades

    // --- Dialogues ------------------------------------------------------------------------------------------------
    void showDialog(const StoryTaskOneStep& step);
    bool isDialogFinished() const;  // nothing is being typed
    void showAllDialog();
    void cleanWindow();
    void showBackground(const std::string& name);

    // --- Pointing at a node of the scene, by its path: "MainInterfaceLayout_UI,missionBtn" ---------------------------
    void showNoviceCircle(const std::string& path);  // only a tap there counts; waits for a node that comes late
    void showNoviceCircleWithoutShield(const std::string& path);  // a ring alone
    bool isPointing() const;
    void cleanFinger();
    void cleanFocusCircle();

    // --- Without the driver: the level shows step after step itself, by the story's globals --------------------------
    void showOneStep(int index);
    void showNextStep();

  private:
    void loadFixedUILayout();
    void loadBackgroundResources();
    void createSkipBtn();
    void addDialogueLayer(const StoryTaskOneStep& step);
    NoviceGuideLayout* dialogueLayer() const;
    void showStoryPicture(const StoryTaskOneStep& step);
    void consumeServerMsg();
    void storyOutClose();

    Node* findTarget(const std::string& path) const;
    void addClipNode(Node& parent, const Node& target);
    void touchHole(Node& stencil);

    std::shared_ptr<StoryTaskGeneralInfo> taskInfo;
    std::string pendingStepDetail;
    std::vector<std::weak_ptr<Node>> focusRings;
    bool doubleTouchArmed = false;
    bool _reported = false;
};

void reportStoryTaskFinished(int taskId);  // to the server, and for its statistics

// Tells the level, by the story's globals, what a step asks of it: "7-806-1001" is the code with its argument, and so
// is "7-802-ab-cd".
void announcePopUp(const std::string& otherInfo);
