#include "desktop/DesktopApp.h"

#include "desktop/Cook.h"
#include "desktop/DesktopActivity.h"
#include "desktop/GalleryVisit.h"
#include "desktop/QuickLogin.h"
#include "engine/base/Luck.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Channel.h"
#include "frame/services/AssetsMgr.h"

namespace {

constexpr int Chinese = 0, English = 3, Languages = 6;
constexpr const char* LanguageSetting = "UsingLanCode";

std::optional<int> languageOf(const std::string& word) {
    if (word == "en") return English;
    if (word == "zh") return Chinese;
    if (word.size() == 1 && word[0] >= '0' && word[0] < '0' + Languages) return word[0] - '0';
    return std::nullopt;
}

int usersLanguage() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(variable);
        if (locale && *locale) return std::string_view(locale).starts_with("zh") ? Chinese : English;
    }
    return English;
}

}  // namespace

DesktopApp::DesktopApp() { startDesktopActivity(); }
DesktopApp::~DesktopApp() = default;

std::string DesktopApp::usage() const {
    return R"(  --language en|zh|CODE as if the player had chosen it; at first the game speaks the user's
  --channel own|ID      logs in with the maker's own accounts, or as another store does
  --login quick|usual   goes through the start screen by itself, as the veteran does, or not
  --seed NUMBER         the same luck every time
  --window NAME         opens one window over a sample player; --window list prints the names
  --level SHOP-LEVEL    opens that level for a sample player
  --cook                every level plays itself
)";
}

bool DesktopApp::option(const std::string& name, const std::string& value) {
    if (name == "language") return (_language = languageOf(value)).has_value();
    if (name == "window") return chooseWindow(value);
    if (name == "level") return chooseLevel(value);
    if (name == "cook") return _cooks = true;
    if (name == "channel") return setDesktopChannel(value == "own" ? Channel::Zuvo : value), true;
    if (name == "login") return (_quickLogin = value == "quick") || value == "usual";
    if (name != "seed") return GameApp::option(name, value);
    _seed = std::strtoull(value.c_str(), nullptr, 10);
    return true;
}

bool DesktopApp::chooseWindow(const std::string& name) {
    if (name == "list") {
        for (const auto& [known, line] : gallery::lines()) std::puts(known.c_str());
        std::exit(0);
    }
    const auto line = gallery::lines().find(name);
    if (line == gallery::lines().end()) {
        std::fprintf(stderr, "there is no window '%s'\n", name.c_str());
        return false;
    }
    _visit = std::make_unique<GalleryVisit>(line->second);
    return true;
}

bool DesktopApp::chooseLevel(const std::string& name) {
    const std::vector<int> numbers = utils::strSplitToInt(name, "-");
    if (numbers.size() != 2) return false;
    _level = {"level " + name, gallery::owning(numbers[0], [numbers] { gallery::openLevel(numbers[0], numbers[1]); }),
              "until frontLayout 60"};
    _visit = std::make_unique<GalleryVisit>(_level);
    return true;
}

bool DesktopApp::launch() {
    const int language = _language.value_or(settings::getInt(LanguageSetting, usersLanguage()));
    settings::setInt(LanguageSetting, language);
    AssetsMgr::getInstance()->init();
    AssetsMgr::getInstance()->addLan(language);  // the sample world holds them all
    return GameApp::launch();
}

std::shared_ptr<Scene> DesktopApp::firstScene() {
    if (_seed) luck::seed(*_seed);
    if (_cooks) Cook::joinEveryLevel();
    if (_quickLogin && !_visit) startQuickLogin();
    return _visit ? _visit->begin() : GameApp::firstScene();
}

bool DesktopApp::isReady() const { return !_visit || _visit->isThere(); }
