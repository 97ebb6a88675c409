/*
 * Turns the program's options into the way the game starts. The constructor registers the Java
 * answers; option then mostly records choices, though the channel is set at once and the window
 * name "list" prints the names and exits. launch settles the language before GameApp starts, and
 * firstScene applies the seed, the cook and the quick login. A window or level becomes a
 * GalleryVisit, which then supplies the first scene instead of GameApp. Options have to come
 * before launch and firstScene, which read what they stored.
 */
#include "desktop/DesktopApp.h"

#include "desktop/Cook.h"
#include "desktop/DesktopActivity.h"
#include "desktop/GalleryVisit.h"
#include "desktop/QuickLogin.h"
#include "engine/base/Luck.h"
#include "engine/base/Number.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Threads.h"
#include "frame/globals/Channel.h"
#include "frame/services/AssetsMgr.h"

namespace {

constexpr int Chinese = 0, English = 3, Languages = 6;
constexpr int Channels = 13;
constexpr const char* LanguageSetting = "UsingLanCode";

bool isChannel(const std::string& word) {
    // A word that gives no number counts as 0 and so fails the range check: "13" passes, "14" and
    // "abc" don't.
    const int number = numberIn<int>(word).value_or(0);
    return word == "own" || (number > 0 && number <= Channels);
}

std::optional<int> languageOf(const std::string& word) {
    if (word == "en") return English;
    if (word == "zh") return Chinese;
    // One digit below Languages is the code itself: "3" gives 3, while "6" is refused.
    if (word.size() == 1 && word[0] >= '0' && word[0] < '0' + Languages) return word[0] - '0';
    return std::nullopt;
}

int usersLanguage() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(variable);
        // The first variable that is set and not empty decides. With LC_ALL empty and LANG at
        // zh_CN.UTF-8 the answer is Chinese.
        if (locale && *locale) return std::string_view(locale).starts_with("zh") ? Chinese : English;
    }
    return English;
}

}  // namespace

DesktopApp::DesktopApp() { startDesktopActivity(); }
// A destructor's body runs before the members and the base class go, so the threads are ended
// while those still stand.
DesktopApp::~DesktopApp() { utils::endThreads(); }

bool DesktopApp::option(const std::string& name, const std::string& value) {
    if (name == "language") return (_language = languageOf(value)).has_value();
    if (name == "window") return chooseWindow(value);
    if (name == "level") return chooseLevel(value);
    if (name == "cook") return _cooks = true;
    // The comma sets the channel first and then returns what isChannel says of the word.
    if (name == "channel") return setDesktopChannel(value == "own" ? Channel::Zuvo : value), isChannel(value);
    if (name == "login") return (_quickLogin = value == "quick") || value == "usual";
    if (name == "seed") return (_seed = numberIn<uint64_t>(value)).has_value();
    return GameApp::option(name, value);
}

bool DesktopApp::chooseWindow(const std::string& name) {
    if (name == "list") {
        for (const auto& [known, line] : gallery::lines()) std::puts(known.c_str());
        std::exit(0);
    }
    const auto line = gallery::lines().find(name);
    if (line == gallery::lines().end()) return false;
    _visit = std::make_unique<GalleryVisit>(line->second);
    return true;
}

bool DesktopApp::chooseLevel(const std::string& name) {
    int shop = 0, level = 0;
    char rest;
    // The %c catches trailing text: "2-5" fills two values and passes, "2-5x" fills three and "2"
    // only one, so both are refused.
    if (std::sscanf(name.c_str(), "%d-%d%c", &shop, &level, &rest) != 2) return false;
    const auto enter = [=] {
        if (gallery::openLevel(shop, level)) return;
        std::fprintf(stderr, "--level %s: there is no such level\n", name.c_str());
        director::end();
    };
    // Kept in a member because GalleryVisit holds only a reference to its line; _level is declared
    // before _visit and so outlives it.
    _level = {"level " + name, gallery::owning(shop, enter), "until frontLayout 60"};
    _visit = std::make_unique<GalleryVisit>(_level);
    return true;
}

bool DesktopApp::launch() {
    // The option wins over the saved setting, and that over the user's locale. The result is
    // written back, so the next lookup finds it.
    const int language = _language.value_or(settings::getInt(LanguageSetting, usersLanguage()));
    settings::setInt(LanguageSetting, language);
    AssetsMgr::getInstance()->init();
    AssetsMgr::getInstance()->addLan(language);  // the sample world holds them all
    return GameApp::launch();
}

std::shared_ptr<Scene> DesktopApp::firstScene() {
    if (_seed) luck::seed(*_seed);
    if (_cooks) Cook::joinEveryLevel();
    // A visit logs in through its own first scene and never needs the start screen's buttons.
    if (_quickLogin && !_visit) startQuickLogin();
    return _visit ? _visit->begin() : GameApp::firstScene();
}

bool DesktopApp::isReady() const { return !_visit || _visit->isThere(); }
