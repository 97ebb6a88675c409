/*
 * Brings the sample player to the town, opens one line of the gallery and plays its script. begin
 * returns ShortcutScene, which asks for the server's address, logs in once connected and replaces
 * itself with the hub. Meanwhile a step scheduled on the visit, not on a scene, calls arrive until
 * the hub is free and act from then on. It ends either with isThere true or with giveUp, which
 * prints the reason and ends the director.
 */
#include "desktop/GalleryVisit.h"

#include "data/LanguageTexts.h"
#include "engine/stage/Scheduler.h"
#include "frame/globals/CustomEvents.h"
#include "hub/MainScene.h"
#include "net/ConnectionMgr.h"
#include "net/Message.h"

namespace {

constexpr const char* SamplePlayer = "7000001";
constexpr int LogIn = 15, LoggedIn = 151;
constexpr std::chrono::seconds LongestWay{60};  // real ones: the server's time isn't the game's
const std::string PopIn = "wait 0.7;";

// Logs in without the start screen and an account. All that is known of the player is then read by the hub itself.
class ShortcutScene : public Scene {
  public:
    bool init() override {
        reloadLanguageTables();
        listen(Events::WsFirtConnectSuccess, [](const EventData&) {
            g_userID = SamplePlayer;
            g_serverID = 1;
            // Sent from the event, since there is no connection to carry it when the scene is
            // entered.
            request(LogIn);
        });
        scheduleUpdate();
        return Scene::init();
    }

    void onEnter() override { ConnectionMgr::getInstance()->askGameGateForLoginServerIP(); }
    void update(float) override { takeReplies({{LoggedIn, enterTown}}); }

  private:
    static void enterTown(const Reply& login) {
        ConnectionMgr::getInstance()->setStateLogged();
        g_token = login.text(3);
        const std::shared_ptr<MainScene> hub = MainScene::create();
        // Without a hub this scene simply stays, and the visit gives up when LongestWay has
        // passed.
        if (!hub) return;
        hub->arriveQuietly();
        director::replaceScene(hub);
    }
};

}  // namespace

// The line is held by reference and must outlive the visit. "tap descBtn" becomes "wait 0.7;tap
// descBtn;wait 0.7;", and an empty script just "wait 0.7;".
GalleryVisit::GalleryVisit(const gallery::Line& line)
    : _line(line),
      _then(PopIn + (line.then.empty() ? "" : line.then + ";" + PopIn), [](const std::string&) { return false; }) {}

// The scheduled step captures this, so it has to go before the visit does.
GalleryVisit::~GalleryVisit() { scheduler::unscheduleAll(this); }

std::shared_ptr<Scene> GalleryVisit::begin() {
    _began = std::chrono::steady_clock::now();
    scheduler::schedule(this, "step", 0, [this](float seconds) { _step == Step::Arriving ? arrive() : act(seconds); });
    return make<ShortcutScene>();
}

void GalleryVisit::arrive() {
    if (const MainScene* const hub = MainScene::running(); hub && hub->isFree()) {
        // Changed before the opener runs, so the next turn goes to act and the window isn't opened
        // twice.
        _step = Step::Opening;
        return _line.open();
    }
    if (std::chrono::steady_clock::now() - _began > LongestWay) giveUp("the sample player didn't reach the town");
}

void GalleryVisit::act(float seconds) {
    const Script::State state = _then.step(seconds);
    if (state == Script::State::Running) return;
    if (state == Script::State::Failed) return giveUp(_then.error());
    // The script is done: nothing is left to step, and DesktopApp::isReady turns true with the
    // next line.
    scheduler::unscheduleAll(this);
    _step = Step::There;
}

void GalleryVisit::giveUp(const std::string& reason) {
    std::fprintf(stderr, "%s: %s\n", _line.name.c_str(), reason.c_str());
    director::end();
}
