// Opens a bare kitchen instead of the game: ./play --kitchen 1, or 14
#include "data/LanguageTexts.h"
#include "desktop/DesktopApp.h"
#include "support/scenes/BareKitchen.h"

namespace {

// Starts the desktop app with a scene that holds just the kitchen of the chosen shop. Options
// other than "kitchen" are left to DesktopApp.
class KitchenApp : public DesktopApp {
  public:
    bool option(const std::string& name, const std::string& value) override {
        if (name != "kitchen") return DesktopApp::option(name, value);
        // atoi gives 0 for text that is not a number; without the option, shop 1 is opened.
        _shop = std::atoi(value.c_str());
        return true;
    }

  private:
    std::shared_ptr<Scene> firstScene() override {
        reloadLanguageTables();
        std::shared_ptr<Scene> scene = Scene::create();
        scene->addChild(BareKitchen::open(_shop), 0, "kitchen");
        return scene;
    }
    int _shop = 1;
};

}  // namespace

std::unique_ptr<Application> engine::createApplication() { return std::make_unique<KitchenApp>(); }
