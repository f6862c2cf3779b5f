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
    int width = 768, height = 1366;
    bool hasSize = false, show = false;
    uint32_t seed = 1;
};

constexpr const char* Usage =
    "orchard [--data DIR] [--size WxH]\n"
    "  --data DIR     where everything that lasts is kept; your data folder when not said\n"
    "  --size WxH     of the window, in pixels\n"
    "  --script FILE  plays the game by a script (- reads it from the standard input), without a window\n"
    "  --seed N       the luck of a script, 1 when not said\n"
    "  --show         shows a window while a script plays\n"
    "  --help, --version\n";

// The status to end with, or -1 to go on.
int Read(int count, char** words, Options& options) {
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        const char* value = i + 1 < count ? words[i + 1] : nullptr;
        if (word == "--help") return std::printf("%s\n%s", Name, Usage), 0;
        if (word == "--version") return std::printf("%s %s\n", Name, PROGRAM_VERSION), 0;
        if (word == "--show") options.show = true;
        else if (word == "--data" && value) options.data = value, ++i;
        else if (word == "--script" && value) options.script = value, ++i;
        else if (word == "--seed" && value) options.seed = static_cast<uint32_t>(std::strtoul(value, nullptr, 10)), ++i;
        else if (word == "--size" && value && std::sscanf(value, "%dx%d", &options.width, &options.height) == 2 &&
                 std::min(options.width, options.height) >= 64 && std::max(options.width, options.height) <= 8192)
            options.hasSize = true, ++i;
        else return std::fprintf(stderr, "%s is not understood here.\n%s", word.c_str(), Usage), 2;
    }
    return -1;
}

volatile std::sig_atomic_t interrupted = 0;

// One window, or none while a script plays unseen.
class Window {
public:
    bool Open(const Options& options) {
        int width = options.width, height = options.height;
        SDL_Rect desktop;
        if (!options.hasSize && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GetDisplayUsableBounds(0, &desktop) == 0 && desktop.h < height + 60) {
            height = desktop.h - 60;  // room for the title
            width = height * options.width / options.height;
        }
        screen = WindowScreen::Open(Name, width, height);
        if (screen) screen->FollowSize();
        return screen != nullptr;
    }

    void TakeEvents() {
        for (SDL_Event event; SDL_PollEvent(&event);) {
            input.Take(event);
            if (event.type == SDL_QUIT) App::RequestQuit();
            if (event.type != SDL_WINDOWEVENT) continue;
            switch (event.window.event) {
                case SDL_WINDOWEVENT_MINIMIZED: App::Pause(away = true); break;
                case SDL_WINDOWEVENT_RESTORED:
                    if (away) App::Pause(away = false);
                    break;
                case SDL_WINDOWEVENT_FOCUS_GAINED: App::Focus(true); break;
                case SDL_WINDOWEVENT_FOCUS_LOST: App::Focus(false); break;
                default: break;
            }
        }
    }

    void Run() {
        Uint64 last = SDL_GetPerformanceCounter();
        while (!App::QuitRequested() && !interrupted) {
            TakeEvents();
            if (away) {
                SDL_Delay(50);
                last = SDL_GetPerformanceCounter();
                continue;
            }
            Uint64 now = SDL_GetPerformanceCounter();
            double passed = static_cast<double>(now - last) / static_cast<double>(SDL_GetPerformanceFrequency());
            last = now;
            screen->FollowSize();
            App::Frame(passed);
            screen->Show(App::LastFrame());
            // A display without a rhythm of its own must not make the game run hot.
            double spent = static_cast<double>(SDL_GetPerformanceCounter() - now) / static_cast<double>(SDL_GetPerformanceFrequency());
            double rest = 1.0 / Clock::TargetFrameRate() - spent;
            if (rest > 0.002) SDL_Delay(static_cast<Uint32>(rest * 1000));
        }
    }

private:
    std::unique_ptr<WindowScreen> screen;
    DesktopInput input;
    bool away = false;
};

int PlayScript(const Options& options) {
    Clock::UseManual(ScriptsBegin);
    Random::Shared().Seed(options.seed);
    Screen::SetSize(options.width, options.height);
    std::ifstream file;
    if (options.script != "-") file.open(options.script);
    if (options.script != "-" && !file) return std::fprintf(stderr, "cannot read %s\n", options.script.c_str()), 2;
    Audio::Begin(false);
    Game::StartGame();
    int status = Game::ScriptPlayer(options.script == "-" ? std::cin : file, std::cout).Run();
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
    if (!options.script.empty() && !options.show) return PlayScript(options);

    Window window;
    if (!window.Open(options)) {
        std::fprintf(stderr, "%s needs a display, and there is none here.\n", Name);
        return 1;
    }
    Audio::Begin(true);
    Game::StartGame();
    window.Run();
    Game::EndGame();
    Audio::End();
    return 0;
}
