// Runs the game on a desktop: a window with the mouse as finger, or, without a display, a picture in memory.

#include <GLES3/gl3.h>
#include <SDL.h>
#include <dlfcn.h>
#include <pwd.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/autoplay/Monkey.h"
#include "engine/autoplay/Script.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Missing.h"
#include "engine/base/Number.h"
#include "engine/base/Traffic.h"
#include "engine/host/EventTime.h"
#include "engine/host/Memory.h"
#include "engine/host/SaveFolder.h"
#include "engine/render/GlRenderer.h"
#include "engine/render/Texture.h"
#include "engine/sound/Audio.h"
#include "engine/stage/Director.h"
#include "engine/stage/Wheel.h"
#include "engine/system/Files.h"
#include "engine/system/Leaks.h"
#include "engine/system/Settings.h"
#include "engine/widgets/TextField.h"

using namespace engine;

namespace {

// A frame that took longer than this was no frame (a scene was loading, the window was dragged): time doesn't jump.
constexpr float LongestFrame = 0.25f;

constexpr int FastFramesAPicture = 30;

// What a notch of the mouse wheel does: over a list it scrolls, elsewhere it spreads two fingers.
constexpr float WheelPoints = 30;
// A factor for each notch, so that a notch back undoes a notch forward.
constexpr float WheelZoom = 1.1f;

constexpr unsigned SecondsToEndWithoutDisplay = 5;

struct Options {
    Size size{960, 540};
    std::string script;
    std::string world;
    std::string data;
    bool fast = false;
    // The seed. It is optional because 0 is a seed like any other, and only an empty one means
    // that no monkey plays.
    std::optional<uint64_t> monkey;

    // When a script or the monkey plays, nobody has to see the window, so an unseen game is then
    // neither refused nor remarked on.
    bool playsItself() const { return !script.empty() || monkey; }
};

// An unset variable and an empty one look the same to the callers.
std::string variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// In the user's home, also where the environment doesn't name it; "" when there is none.
std::string dataFolder() {
    if (const std::string base = variable("XDG_DATA_HOME"); !base.empty()) return base + "/dorvalune/";
    std::string home = variable("HOME");
    if (const passwd* user = home.empty() ? getpwuid(getuid()) : nullptr) home = user->pw_dir;
    return home.empty() ? "" : home + "/.local/share/dorvalune/";
}

// Takes an option; one that the host doesn't know is the game's own. False when nobody knows it, or the value won't do.
bool take(const std::string& name, const std::string& value, Options& options, Application& game) {
    // The flags return what they assign, which is true; the options with a value use a comma to
    // the same end.
    if (name == "--fast") return options.fast = true;
    if (name == "--log") return log::debugOn = true;
    if (name == "--do") return options.script = value, true;
    // The slash at the end is needed later, where file names are simply put behind the folder.
    if (name == "--data") return options.data = value.ends_with('/') ? value : value + "/", true;
    if (name == "--world") return std::filesystem::is_directory((options.world = value) + "/assets");
    if (name == "--size") {
        Size& size = options.size;
        // Catches whatever follows the second number: "960x540" fills two places and passes,
        // "960x540p" fills three and is refused.
        char rest;
        return std::sscanf(value.c_str(), "%fx%f%c", &size.width, &size.height, &rest) == 2 && size.width >= 1 &&
               size.height >= 1;
    }
    if (name == "--monkey") {
        // One number serves twice, as the monkey's seed and as the game's own "seed" option. A
        // value that isn't a whole number leaves the monkey empty, and the option is refused.
        options.monkey = numberIn<uint64_t>(value);
        options.fast = true;
        return options.monkey && game.option("seed", value);
    }
    return name.starts_with("--") && game.option(name.substr(2), value);
}

// The joined text is empty only if all three are, so one of them is enough.
bool hasDisplay() { return !(variable("SDL_VIDEODRIVER") + variable("DISPLAY") + variable("WAYLAND_DISPLAY")).empty(); }

// SDL takes only a Ctrl-C and a plain kill for the window's closing. Who has the game outlive the logout is heard.
void closeAtLogout() {
    // A hangup is passed on as SIGTERM, which SDL turns into SDL_QUIT, so that a logout leaves
    // through the main loop like a closed window.
    const auto close = [](int) { std::raise(SIGTERM); };
    // std::signal returns the handling from before. If hangups were ignored, as under nohup, that
    // is put back.
    if (std::signal(SIGHUP, close) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// At a logout the display can go first. Xlib then ends the program in the middle of a frame; the game gets to save.
void closeWithDisplay() {
    using Handler = int (*)(void* display);
    void* const xlib = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);  // only where SDL draws through it
    void* const setHandler = xlib ? dlsym(xlib, "XSetIOErrorHandler") : nullptr;
    if (!setHandler) return;
    // Xlib ends the program itself if this handler returns, so the handler saves and exits. The
    // stage goes before the settings are flushed, so that what changes while it is taken down is
    // still written.
    reinterpret_cast<Handler (*)(Handler)>(setHandler)([](void*) -> int {
        alarm(SecondsToEndWithoutDisplay);  // the graphics driver may wait for it for ever
        director::reset();
        settings::flush();
        std::exit(1);
    });
}

// Holds SDL, its window and the GL context, and turns SDL's events into touches and typed text.
// The constructor stops at the first step that fails and leaves _context null, so isOpen has to be
// asked before the window is used.
class Window {
  public:
    Window(const Options& options, const Application::Surface& surface) {
        keepFreedMemory();
        if (!hasDisplay()) {
            setenv("SDL_VIDEODRIVER", "offscreen", 1);
            // Unlike the line above, the 0 leaves a sound driver that the user has named in place.
            setenv("SDL_AUDIODRIVER", "dummy", 0);
        }
        // Fingers come as finger events. Without this hint SDL would report the same touch a
        // second time as a mouse press.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        if (SDL_Init(SDL_INIT_VIDEO) != 0) return;
        // SDL goes on without a display that it can't open. A player would neither see the game nor be able to end it.
        if (!options.playsItself() && variable("SDL_VIDEODRIVER").empty() &&
            std::string(SDL_GetCurrentVideoDriver()) == "offscreen") {
            SDL_SetError("the display can't be opened");
            return;
        }
        // These come after SDL_Init: Xlib is found only once SDL has loaded it.
        closeAtLogout();
        closeWithDisplay();
        watchEventTimes();
        audio::setAudible(!options.fast);
        // SDL picks the window's format by these attributes, so they must be set before the window
        // is made.
        for (const auto& [attribute, value] :
             std::initializer_list<std::pair<SDL_GLattr, int>>{{SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
                                                               {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
                                                               {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                                                               {SDL_GL_RED_SIZE, surface.red},
                                                               {SDL_GL_GREEN_SIZE, surface.green},
                                                               {SDL_GL_BLUE_SIZE, surface.blue},
                                                               {SDL_GL_ALPHA_SIZE, surface.alpha},
                                                               {SDL_GL_DEPTH_SIZE, surface.depth},
                                                               {SDL_GL_STENCIL_SIZE, surface.stencil},
                                                               {SDL_GL_MULTISAMPLESAMPLES, surface.samples}})
            SDL_GL_SetAttribute(attribute, value);
        _window = SDL_CreateWindow("dorvalune", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(options.size.width),
                                   int(options.size.height),
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!_window) return;
        _context = SDL_GL_CreateContext(_window);
        keepLibraries();
        if (!_context) return;
        // With 1 a swap waits for the screen's refresh, which would hold a fast game to the
        // screen's pace.
        SDL_GL_SetSwapInterval(options.fast ? 0 : 1);
        measure();
    }
    ~Window() {
        audio::setAudible(false);
        if (_context) SDL_GL_DeleteContext(_context);
        if (_window) SDL_DestroyWindow(_window);
        SDL_Quit();
    }
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    bool isOpen() const { return _context != nullptr; }
    void swap() { SDL_GL_SwapWindow(_window); }

    // False when the player closed the window. While it is minimised the game rests here.
    bool takeEvents(Application& game) {
        SDL_Event event;
        // SDL_WaitEvent sleeps until something happens, so a minimised game neither steps nor
        // draws. The state is asked anew for each event: once the window is restored, the rest is
        // polled and the loop ends when nothing is left.
        while (isMinimised() ? SDL_WaitEvent(&event) : SDL_PollEvent(&event)) {
            // Asked for every event, also those that the switch ignores, because timeOf learns
            // from the display's own events.
            const double time = timeOf(event);
            switch (event.type) {
                case SDL_QUIT:
                    return false;
                case SDL_WINDOWEVENT:
                    if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) measure();
                    if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) game.enterBackground();
                    if (event.window.event == SDL_WINDOWEVENT_RESTORED) game.enterForeground();
                    break;
                case SDL_MOUSEBUTTONDOWN:
                    if (event.button.button == SDL_BUTTON_LEFT)
                        touches::begin({mouse(event.button.x, event.button.y, time)});
                    break;
                case SDL_MOUSEMOTION:
                    // Without a pressed left button the mouse only hovers, which a finger can't
                    // do, so such moves are dropped.
                    if (event.motion.state & SDL_BUTTON_LMASK) touches::move({mouse(event.motion.x, event.motion.y)});
                    break;
                case SDL_MOUSEBUTTONUP:
                    if (event.button.button == SDL_BUTTON_LEFT) touches::end({mouse(event.button.x, event.button.y)});
                    break;
                case SDL_MOUSEWHEEL: {
                    int x = 0, y = 0;
                    SDL_GetMouseState(&x, &y);
                    const Vec2 at = mouse(x, y).position;
                    const auto notches = float(event.wheel.y);  // away from the hand
                    // A sideways wheel has 0 notches here and does nothing. Two notches scroll by
                    // 60 points; if nothing at that spot scrolls, they spread the fingers by 1.1 *
                    // 1.1 = 1.21 instead, and two notches back by 1 / 1.21.
                    if (notches != 0 && !touches::scroll(at, notches * WheelPoints))
                        touches::pinch(at, std::pow(WheelZoom, notches));
                    break;
                }
                case SDL_FINGERDOWN:
                    touches::begin({finger(event.tfinger, time)});
                    break;
                case SDL_FINGERMOTION:
                    touches::move({finger(event.tfinger)});
                    break;
                case SDL_FINGERUP:
                    touches::end({finger(event.tfinger)});
                    break;
                case SDL_TEXTINPUT:
                    if (TextField* field = TextField::openField()) field->type(event.text.text);
                    break;
                // Backspace and Return produce no SDL_TEXTINPUT, so they are taken from the key
                // itself.
                case SDL_KEYDOWN:
                    if (TextField* field = TextField::openField()) {
                        if (event.key.keysym.sym == SDLK_BACKSPACE) field->eraseLast();
                        if (event.key.keysym.sym == SDLK_RETURN) field->pressReturn();
                    }
                    break;
                default:
                    break;
            }
        }
        return true;
    }

  private:
    bool isMinimised() const { return SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED; }
    // Keeps two sizes, as they differ on a dense display: the director gets the pixels that are
    // drawn, while _width and _height are in the units in which SDL reports the mouse.
    void measure() {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(_window, &width, &height);
        SDL_GetWindowSize(_window, &_width, &_height);
        director::setFrameSize({float(width), float(height)});
    }
    // Goes from window units to pixels, then to the stage. In a window of 960 by 540 drawn with
    // 1920 by 1080 pixels, a mouse at 480, 270 is at pixel 960, 540. The mouse is finger 0.
    touches::Finger mouse(int x, int y, std::optional<double> time = {}) const {
        const Size pixels = director::frameSize();
        const Vec2 at{float(x) * pixels.width / float(_width), float(y) * pixels.height / float(_height)};
        return {0, director::toStage(at), time};
    }
    // SDL gives a finger's place as a fraction of the window, from 0 to 1. The numbers start at 1
    // and end at 65536, so that none is taken for the mouse, which has 0.
    static touches::Finger finger(const SDL_TouchFingerEvent& event, std::optional<double> time = {}) {
        const Size pixels = director::frameSize();
        return {1 + int(event.fingerId & 0xffff), director::toStage({event.x * pixels.width, event.y * pixels.height}),
                time};
    }

    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
    // Starting from 1 keeps mouse() from dividing by zero as long as measure hasn't run.
    int _width = 1, _height = 1;
};

// Leaves the swap to the caller, so that readFrame can still fetch the picture that was just
// drawn.
void drawFrame(GlRenderer& renderer) {
    renderer.beginFrame(Black, director::viewport(), visibleSize());
    director::draw(renderer);
    renderer.endFrame();
}

// Each round takes events, waits if it is early, steps the stage, perhaps draws, and then lets the
// monkey and the script act on the result. Returns the program's exit code.
int run(Window& window, GlRenderer& renderer, Application& game, const Options& options) {
    Script script(options.script, [&](const std::string& file) {
        // Drawn anew for the picture, since with --fast the last drawn frame may be up to 29 steps
        // old.
        drawFrame(renderer);
        return files::write(file, textures::encodePng(readFrame()));
    });
    std::optional<Monkey> monkey;
    if (options.monkey) monkey.emplace(*options.monkey, finalNotices());
    int frames = 0;
    uint64_t last = SDL_GetPerformanceCounter();
    const double ticksASecond = double(SDL_GetPerformanceFrequency());
    while (!director::ended() && window.takeEvents(game)) {
        const double interval = director::interval();
        uint64_t now = SDL_GetPerformanceCounter();
        if (!options.fast || traffic::isRecent()) {
            const double early = interval - double(now - last) / ticksASecond;
            // SDL_Delay takes whole milliseconds: at an interval of 16.7 ms, a round that took 6
            // ms waits 10. Less than a millisecond isn't waited for at all.
            if (early > 0.001) SDL_Delay(uint32_t(early * 1000));
            // Read again, so that the wait counts as part of this frame's time.
            now = SDL_GetPerformanceCounter();
        }
        // A fast game steps by the full interval whatever the clock says, so its course doesn't
        // depend on the machine's speed. Otherwise the real time counts, up to LongestFrame.
        const float seconds =
            options.fast ? float(interval) : std::min(float(double(now - last) / ticksASecond), LongestFrame);
        last = now;

        director::step(seconds);
        // The counter moves only with --fast, where frames 0, 30, 60 and so on are drawn; all
        // frames are stepped.
        if (!options.fast || frames++ % FastFramesAPicture == 0) {
            drawFrame(renderer);
            if (options.fast) glFinish();  // the processor draws later than it is asked to, and keeps all until then
            window.swap();
        }

        // Before the game is ready, neither the monkey nor the script gets a step, so loading
        // doesn't use up their time.
        if (monkey && game.isReady()) {
            monkey->step(seconds);
            if (const std::optional<std::string> end = monkey->properEnd()) {
                std::fprintf(stderr, "--monkey: a proper end after %.0f s: %s\n", director::time(), end->c_str());
                return 0;
            }
            if (monkey->isStuck()) {
                std::fprintf(stderr, "--monkey: the game is stuck; %s", monkey->report().c_str());
                drawFrame(renderer);
                files::write(options.data + "stuck.png", textures::encodePng(readFrame()));
                return 1;
            }
        }
        if (options.script.empty() || !game.isReady()) continue;
        switch (script.step(seconds)) {
            case Script::State::Failed:
                std::fprintf(stderr, "--do: %s\n", script.error().c_str());
                return 1;
            case Script::State::Quit:
                return 0;
            case Script::State::Running:
            // A script that is done doesn't end the game, which goes on until it ends itself or
            // the window closes.
            case Script::State::Done:
                break;
        }
    }
    // Here the game ended or the window was closed. That is a failure if the game never became
    // ready, or if the script still had a step to do.
    if (!game.isReady()) return 1;
    const std::string next = script.next();
    if (!next.empty()) std::fprintf(stderr, "--do: the game ended before '%s' was over\n", next.c_str());
    return next.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** words) {
    const std::unique_ptr<Application> game = createApplication();
    Options options{.data = dataFolder()};
    // Words are taken in pairs, so --fast and --log are followed by a word too, whose content
    // doesn't matter. A last name without a value gets "".
    for (int i = 1; i < count; i += 2) {
        const std::string name = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (take(name, value, options, *game)) continue;
        std::fprintf(stderr, "%s %s won't do; see ./play --help\n", name.c_str(), value.c_str());
        return 2;
    }
    if (!options.world.empty()) files::setRoot(options.world);
    if (options.data.empty()) {
        std::fputs("You have no home folder: say with --data where to save.\n", stderr);
        return 1;
    }
    files::setWritablePath(options.data);
    // Lives until main returns, so the folder stays locked until the settings are flushed for the
    // last time.
    const SaveFolder folder(files::writablePath());
    if (!folder.refusal().empty()) {
        std::fprintf(stderr, "%s\n", folder.refusal().c_str());
        return 1;
    }
    settings::reload();

    if (!hasDisplay() && !options.playsItself())
        std::fputs("There is no display: the game plays unseen. With --do it plays by itself and takes pictures.\n",
                   stderr);

    Window window(options, game->surface());
    // Made after the window and so destroyed before it, while the GL context still exists.
    const std::unique_ptr<GlRenderer> renderer = window.isOpen() ? makeGlRenderer() : nullptr;
    if (!renderer) {
        std::fprintf(stderr, "no window: %s\n", SDL_GetError());
        return 1;
    }
    const int result = game->launch() ? run(window, *renderer, *game, options) : 1;
    for (const std::string& line : missing::list()) std::fprintf(stderr, "missing: %s\n", line.c_str());
    // The stage and the textures go while the window and its context still stand. The flush comes
    // last, so that it also writes what changed during the clearing.
    director::reset();
    textures::removeAll();
    settings::flush();
    return result;
}
