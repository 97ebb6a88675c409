// Runs the stage: which scene plays, how large the screen is, and the order of a frame
// (work from other threads, actions, updates, timers, drawing).
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/render/DisplayArea.h"
#include "engine/stage/Node.h"

namespace engine {

// A full screen of the game; as large as the visible area.
class Scene : public Node {
  public:
    static std::shared_ptr<Scene> create() { return make<Scene>(); }
    bool init() override;
};

// The game as the host knows it.
class Application {
  public:
    struct Surface {
        int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8, samples = 0;
    };
    virtual ~Application() = default;
    virtual Surface surface() { return {}; }
    // An option of the game's own, such as "gate-port" "660", before the launch; false when it has none of that name,
    // or the value won't do.
    virtual bool option(const std::string& /*name*/, const std::string& /*value*/) { return false; }
    virtual bool launch() = 0;
    virtual bool isReady() const { return true; }  // for a script to begin
    virtual void enterBackground() {}
    virtual void enterForeground() {}
};
// Each game defines this one.
std::unique_ptr<Application> createApplication();

namespace director {

using namespace displayArea;

// --- Scenes -----------------------------------------------------------------------------------------------------
// The change waits for the end of the frame; of two in one frame the last one stays. During a fade both scenes
// run, without touch, and the new one is the running one.
void replaceScene(std::shared_ptr<Scene> scene, float fadeSeconds = 0);
Scene* runningScene();  // null before the first
bool inTransition();
// Runs at the end of the frame, in the scene that plays then: what is put on the stage isn't lost with an old one.
void atFrameEnd(std::function<void()> work);
void setNotificationNode(std::shared_ptr<Node> node);  // updated and drawn above every scene
Node* notificationNode();
// What can be touched, front-most root first: none during a fade but the notification node.
std::vector<Node*> touchRoots();

// --- Frames -----------------------------------------------------------------------------------------------------
void step(float seconds);  // everything but drawing; needs no display and no real clock
void draw(Renderer& renderer);
void setInterval(double seconds);  // between two frames
double interval();
double time();         // seconds that were stepped since the start
void stopAnimation();  // no frames, no timers, until
void startAnimation();
void end();  // asks the host to close the game
bool ended();

// Takes everything down: scenes, listeners, timers, queued work. Tests begin with it.
void reset();

}  // namespace director

using director::runningScene;
using director::visibleSize;

}  // namespace engine
