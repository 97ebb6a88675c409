#include "support/Game.h"

#include <cxxabi.h>

#include "data/DataMgr.h"
#include "data/LanguageTexts.h"
#include "engine/base/Clock.h"
#include "engine/host/Offscreen.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextField.h"
#include "frame/windows/NotificationLayer.h"
#include "frame/windows/shieldLayer.h"
#include "net/ConnectionMgr.h"
#include "support/Leaks.h"
#include "SampleFolder.h"

namespace {

constexpr float FrameTime = 1 / 60.f;
constexpr float PopIn = 0.6f;  // seconds that the slowest window takes to appear
constexpr std::tm Morning{.tm_min = 0, .tm_hour = 10, .tm_mday = 20, .tm_mon = 0, .tm_year = 123, .tm_isdst = -1};

std::string textOf(const Node& node) {
    if (const auto* label = dynamic_cast<const Label*>(&node)) return label->text();
    if (const auto* field = dynamic_cast<const TextField*>(&node)) return field->text();
    const auto* button = dynamic_cast<const Button*>(&node);
    return button && button->title() ? button->title()->text() : "";
}

bool shows(const Node& node, std::string_view text) {
    if (!node.isVisible()) return false;
    if (textOf(node).find(text) != std::string::npos && node.displayedTint().a > 0) return true;
    return std::any_of(node.children().begin(), node.children().end(),
                       [&](const auto& child) { return shows(*child, text); });
}

}  // namespace

Game::Game() {
    director::reset();
    director::setFrameSize({960, 540});
    wallclock::set(wallclock::fromLocalDate(Morning));
    files::setRoot(WORLD);
    files::setWritablePath(folder.path);
    settings::reload();
    _app.prepare();
    forgetDataMgrs();
    reloadLanguageTables();
    _server = ScriptedServer::connect();
    director::replaceScene(Scene::create());
    NotificationLayer::getInstance()->init();
    play(FrameTime);
}

Game::~Game() {
    photograph();
    director::reset();
    ConnectionMgr::getInstance()->disconnect();
}

std::string Game::nameOf(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      free);
    const std::string whole = name.get();
    return whole.substr(whole.rfind(':') + 1);
}

Node& Game::show(std::shared_ptr<Node> window, const std::string& name) {
    if (!window) throw std::runtime_error(name + " can't be made");
    Node* const shown = openOverShield(std::move(window), name);
    play(PopIn);
    return *shown;
}

// --- The player ---------------------------------------------------------------------------------------------------

void Game::touch(std::string_view from, std::string_view to, float seconds, const Place& place) {
    const std::optional<Vec2> start = player::place(from), end = player::place(to);
    if (!start || !end) {
        const std::string missing(start ? to : from);
        ADD_FAILURE_AT(place.file_name(), int(place.line())) << "the player sees no " << missing << ":\n" << tree();
        return;
    }
    photograph();
    player::Gesture gesture({{*start, *end}}, seconds);
    while (!gesture.step(FrameTime)) play(FrameTime);
    play(FrameTime);
}

void Game::tap(std::string_view where, Place place) { touch(where, where, 0, place); }
void Game::hold(std::string_view where, float seconds, Place place) { touch(where, where, seconds, place); }
void Game::drag(std::string_view from, std::string_view to, float seconds, Place place) {
    touch(from, to, seconds, place);
}

void Game::type(const std::string& text, Place place) {
    if (TextField* field = TextField::openField()) return field->type(text), play(FrameTime);
    ADD_FAILURE_AT(place.file_name(), int(place.line())) << "no field is open for \"" << text << "\"";
}

void Game::play(float seconds) {
    for (int i = 0, frames = int(std::lround(seconds / FrameTime)); i < frames; ++i) director::step(FrameTime);
}

// --- What the player sees -----------------------------------------------------------------------------------------

bool Game::sees(std::string_view text) const {
    const Node* above = director::notificationNode();
    return ::shows(scene(), text) || (above && ::shows(*above, text));
}

bool Game::shows(std::string_view path) const {
    const Node* found = player::find(path);
    return found && found->isShown();
}

std::string Game::tree() {
    const Node* above = director::notificationNode();
    return (runningScene() ? player::tree(*runningScene()) : "no scene") + (above ? player::tree(*above) : "");
}

void Game::photograph() {
    const char* folder = std::getenv("KEEP_PICTURES");
    if (!folder || !runningScene()) return;
    static Offscreen screen(960, 540);
    if (!screen.renderer()) return;
    keepLibraries();
    const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
    files::write(std::string(folder) + "/" + test + std::to_string(++_pictures) + ".png",
                 textures::encodePng(screen.draw()));
}
