// The game as it runs on a desktop: with a stand-in for the phone's Java side, in the user's language, and with the
// options that only developers need.
#pragma once

#include <optional>

#include "GameApp.h"
#include "desktop/Gallery.h"

class GalleryVisit;

class DesktopApp : public GameApp {
  public:
    DesktopApp();
    ~DesktopApp() override;

    bool option(const std::string& name, const std::string& value) override;
    bool launch() override;
    bool isReady() const override;

  protected:
    std::shared_ptr<Scene> firstScene() override;

  private:
    bool chooseWindow(const std::string& name);
    bool chooseLevel(const std::string& name);

    gallery::Line _level;
    bool _cooks = false;
    bool _quickLogin = false;
    std::optional<int> _language;
    std::optional<uint64_t> _seed;
    std::unique_ptr<GalleryVisit> _visit;
};
