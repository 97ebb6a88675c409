// The story and the tasks.
#include "frame/globals/Story.h"
#include "desktop/Gallery.h"
#include "frame/globals/Screens.h"
#include "frame/services/Pictures.h"
#include "story/StoryTaskMgr.h"
#include "story/guideLayout.h"

namespace {

// The id is kept as a bare pointer until the opener runs, so it must outlive the table, as the
// string literals given below do.
gallery::Opener task(const char* id) {
    // The assignment is made first and its result is the argument, so the global already holds the
    // id when the request is made.
    return [id] { readTaskDetailFromServer(g_storyTaskList = id); };
}

void chooserLesson() {
    loadAtlas("StoryLayout_Sprite0");
    // overShield() only returns an opener; the second pair of parentheses runs it.
    gallery::overShield<guideLayout>()();
}

// This and the next constant must stand above the table, which uses both while it is built:
// objects in one source are initialised in the order of their definitions.
const gallery::Opener tasks = gallery::byHub(OpenLayout::Tasks);
// Ends with a separator so that more steps can follow: with "wait 11" it becomes "wait 12; tap
// scene1Layout; wait 11".
const std::string toLetter = "wait 12; tap scene1Layout; ";

const gallery::Lines lines{
    {"BeginActionLayout_UI", task("10000"), "wait 5"},
    {"BeginActionLayout_UI/letter", task("10000"), toLetter + "wait 11"},
    {"BeginActionLayout_UI/arrival", task("10000"), toLetter + "wait 30"},
    {"BeginActionLayout_UI/form", task("10000"), toLetter + "tap skipLayout; wait 2.2; tap changeLayout"},
    {"NoviceGuideLayout", task("10002"), "wait 3"},
    {"StoryTaskLayout", task("10001"), "wait 3"},
    {"StoryTaskLayout/finger", task("1007"), "until fingerSpr; wait 0.5"},
    {"DialogueSkipLayout_UI", task("10002"), "wait 1; tap skipbtn"},
    {"guideLayout", chooserLesson},

    {"TaskLayout", tasks, "wait 1"},
    {"TaskLayout/firstPage", tasks, "wait 1; tap leftArrow"},
    {"TaskLayout/daily", tasks, "wait 1; tap tabbarLayout1; wait 0.5"},
    {"TaskLayout/shops", tasks, "wait 1; tap tabbarLayout2"},
    {"TaskLayout/ownShops", gallery::owning(20, tasks), "until tabbarLayout2 60; wait 1; tap tabbarLayout2"},
    {"TaskLayout/maps", tasks, "wait 1; tap changeMapBtn"},
    {"AchievementLayout_UI", gallery::byHub(OpenLayout::Achievements), "wait 1"},
    {"SignLayout_UI", gallery::byHub(OpenLayout::DailySignIn)},
};

}  // namespace
