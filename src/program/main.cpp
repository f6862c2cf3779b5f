// The program: its options, its window, and the loop that runs the game in it.
#include <SDL.h>

#include <atomic>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <string>

#include "debug/script/ScriptPlayer.h"
#include "platform/App.h"
#include "platform/assets/Assets.h"
#include "platform/audio/Audio.h"
#include "platform/core/Clock.h"
#include "platform/core/Random.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/WindowScreen.h"
#include "platform/input/DesktopInput.h"
#include "platform/scene/Screen.h"
#include "program/StartGame.h"

using namespace Platform;

namespace {

constexpr const char* Name = "Quiet Orchard Lane";
constexpr int64_t ScriptsBegin = 1'767'261'600'000;  // a Thursday in January at ten, UTC

struct Options {
    std::string data, script;
    int width = 768, height = 1366, notch = 0;
    bool show = false;
    uint32_t seed = 1;
};

constexpr const char* Usage =
    "orchard [--data DIR] [--size WxH] [--notch N]\n"
    "  --data DIR     where everything that lasts is kept; your data folder when not said\n"
    "  --size WxH     of the window, in pixels\n"
    "  --notch N      leaves the upper N pixels to a camera, as on many phones\n"
#if PLAYS_SCRIPTS
    "  --script FILE  plays the game by a script (- reads it from the standard input), without a window\n"
    "  --seed N       the luck of a script, 1 when not said\n"
    "  --show         shows a window while a script plays\n"
#endif
    "  --help, --version\n";

int Complain(const std::string& problem) {
    std::fprintf(stderr, "%s\n%s", problem.c_str(), Usage);
    return 2;
}

bool ReadSize(const char* text, Options& options) {
    return std::sscanf(text, "%dx%d", &options.width, &options.height) == 2 &&
           std::min(options.width, options.height) >= 64 && std::max(options.width, options.height) <= 8192;
}

// The status to end with, or -1 to go on.
int Read(int count, char** words, Options& options) {
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        if (word == "--help") return std::printf("%s\n%s", Name, Usage), 0;
        if (word == "--version") return std::printf("%s %s\n", Name, DeviceFacts::Get().versionName.c_str()), 0;
        if (PLAYS_SCRIPTS && word == "--show") {
            options.show = true;
            continue;
        }
        bool isScripts = word == "--script" || word == "--seed";
        if (isScripts ? !PLAYS_SCRIPTS : word != "--data" && word != "--size" && word != "--notch")
            return Complain(word + " is not known.");
        if (++i == count) return Complain(word + " wants a value.");
        if (word == "--data") options.data = words[i];
        if (word == "--script") options.script = words[i];
        if (word == "--seed") options.seed = static_cast<uint32_t>(std::strtoul(words[i], nullptr, 10));
        if (word == "--notch") options.notch = std::atoi(words[i]);
        if (word == "--size" && !ReadSize(words[i], options)) return Complain("--size wants something like 768x1366.");
    }
    return -1;
}

volatile std::sig_atomic_t interrupted = 0;

void CutNotch(int pixels) {
    Screen::SetSafeArea(
        {0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height() - std::max(pixels, 0))});
}

double Seconds(Uint64 ticks) {
    return static_cast<double>(ticks) / static_cast<double>(SDL_GetPerformanceFrequency());
}

class Window {
public:
    bool Open(const Options& options) {
        screen = WindowScreen::Open(Name, options.width, options.height);
        if (!screen) return false;
        SDL_SetWindowMinimumSize(screen->Window(), 240, 320);
        screen->FollowSize(Widest);
        return true;
    }

    void Run() {
        if (SpritePtr icon = Assets::FindSprite("program-icon")) screen->SetIcon(*icon);
        frameBegan = SDL_GetPerformanceCounter();
        while (!App::QuitRequested() && !interrupted) {
            TakeEvents(true);
            Uint64 before = std::exchange(frameBegan, SDL_GetPerformanceCounter());
            if (away) {
                SDL_Delay(50);
                continue;
            }
            App::Frame(Seconds(frameBegan - before));
            Show();
        }
    }

    // For scripts, which have their own input and time.
    void ShowFrame() {
        TakeEvents(false);
        if (interrupted) App::RequestQuit();
        Show();
        frameBegan = SDL_GetPerformanceCounter();
    }

private:
    void TakeEvents(bool withInput) {
        for (SDL_Event event; SDL_PollEvent(&event);) {
            if (withInput) input.Take(event);
            if (event.type == SDL_QUIT) App::RequestQuit();
            if (event.type == SDL_APP_LOWMEMORY) App::LowMemory();
            if (event.type == SDL_RENDER_TARGETS_RESET || event.type == SDL_RENDER_DEVICE_RESET) shown = 0;
            if (event.type != SDL_WINDOWEVENT) continue;
            shown = 0;
            if (withInput) TakeWindowEvent(event.window.event);
        }
        screen->FollowSize(Widest);
    }

    void TakeWindowEvent(uint8_t event) {
        if (event == SDL_WINDOWEVENT_MINIMIZED) App::Pause(away = true);
        if (event == SDL_WINDOWEVENT_RESTORED && away) App::Pause(away = false);
        if (event == SDL_WINDOWEVENT_FOCUS_GAINED) App::Focus(true);
        if (event == SDL_WINDOWEVENT_FOCUS_LOST) App::Focus(false);
    }

    // A picture that is on screen already is not drawn again, which spares the battery. Without the rhythm of the
    // display the game keeps its own.
    void Show() {
        if (shown != App::PictureNumber() && !App::LastFrame().Calls().empty()) {
            screen->Show(App::LastFrame(), Margins);
            shown = App::PictureNumber();
        }
        double rest = 1.0 / Clock::TargetFrameRate() - Seconds(SDL_GetPerformanceCounter() - frameBegan);
        if (rest > 0.002) SDL_Delay(static_cast<Uint32>(rest * 1000));
    }

    static constexpr float Widest = 0.75f;  // a tablet; views are made for nothing wider
    static constexpr Color Margins{0.17f, 0.1f, 0.18f};

    std::unique_ptr<WindowScreen> screen;
    DesktopInput input;
    Uint64 frameBegan = 0;
    uint64_t shown = 0;  // the number of the picture on screen; 0 when the window lost it
    bool away = false;
};

int PlayScript(const Options& options, Window* window) {
    std::ifstream file(options.script);
    if (options.script != "-" && !file) return std::fprintf(stderr, "cannot read %s\n", options.script.c_str()), 2;
    Clock::UseManual(ScriptsBegin);
    Random::Shared().Seed(options.seed);
    if (!window) Screen::SetSize(options.width, options.height);
    CutNotch(options.notch);
    Audio::Begin(window != nullptr);
    Game::StartGame();
    std::function<void()> onFrame;
    if (window) onFrame = [window] { window->ShowFrame(); };
    int status = Game::ScriptPlayer(options.script == "-" ? std::cin : file, std::cout, onFrame).Run();
    Game::EndGame();
    return status;
}

}

int main(int count, char** words) {
    Options options;
    if (int status = Read(count, words, options); status >= 0) return status;
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { interrupted = 1; });

    Files::SetFolders(options.data);
    Preferences::Open(Files::Join(Files::DataFolder(), "preferences.json"));
    bool isScript = !options.script.empty();
    if (isScript && !options.show) return PlayScript(options, nullptr);

    Window window;
    if (!window.Open(options)) {
        std::fprintf(stderr, "%s needs a display, and there is none here.\n", Name);
        return 1;
    }
    if (isScript) return PlayScript(options, &window);
    CutNotch(options.notch);
    Audio::Begin(true);
    Game::StartGame();
    window.Run();
    Game::EndGame();
    Audio::End();
    return 0;
}
