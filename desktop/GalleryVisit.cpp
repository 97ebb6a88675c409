#include "desktop/GalleryVisit.h"

#include "data/LanguageTexts.h"
#include "engine/stage/Scheduler.h"
#include "frame/player/Prices.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"

namespace {

const std::string PopIn = "wait 0.7;";

// AWAITS(MainScene): once the hub loads its player, log in as the veteran and go on to MainScene::create() from here;
// `hasArrived` is then that the hub has finished loading and none of its own popups stands.
std::shared_ptr<Scene> setOut() {
    reloadLanguageTables();
    loadPriceTables();
    const std::shared_ptr<Scene> scene = Scene::create();
    const Canvas c(*scene);
    loadAtlas("gameBG1");
    c.picture("background", "shopBG1.png",
              {.at = c.middle(), .height = std::max(1.f, scene->width() / windowSize().width)});
    return scene;
}

bool hasArrived() { return runningScene() && !director::inTransition(); }

}  // namespace

GalleryVisit::GalleryVisit(const gallery::Line& line)
    : _line(line),
      _then(PopIn + (line.then.empty() ? "" : line.then + ";" + PopIn), [](const std::string&) { return false; }) {}

GalleryVisit::~GalleryVisit() { scheduler::unscheduleAll(this); }

std::shared_ptr<Scene> GalleryVisit::begin() {
    scheduler::schedule(this, "step", 0, [this](float seconds) { step(seconds); });
    return setOut();
}

void GalleryVisit::step(float seconds) {
    if (_step == Step::Arriving) {
        if (!hasArrived()) return;
        _step = Step::Opening;
        return _line.open();
    }
    const Script::State state = _then.step(seconds);
    if (state == Script::State::Running) return;
    scheduler::unscheduleAll(this);
    if (state == Script::State::Failed) {
        std::fprintf(stderr, "--window %s: %s\n", _line.name.c_str(), _then.error().c_str());
        return director::end();
    }
    _step = Step::There;
}
