// The program: its options, its window, and the loop that runs the game in it.
#include <SDL.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <random>
#include <string>
#include <utility>
#include <vector>

#include "framework/DebugEntries.h"
#include "platform/App.h"
#include "platform/LazyPicture.h"
#include "platform/assets/Assets.h"
#include "platform/audio/Audio.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Log.h"
#include "platform/core/Random.h"
#include "platform/data/Files.h"
#include "platform/data/FolderLock.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Notifications.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/PicturePace.h"
#include "platform/draw/WindowScreen.h"
#include "platform/input/DesktopInput.h"
#include "platform/scene/Screen.h"
#include "program/CommandLine.h"
#include "program/LaneMargins.h"
#include "program/StartGame.h"
#include "program/SystemNotices.h"
#include "sdk/storage/StorageManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"

#ifndef QOL_RELEASE
#include "debug/DebugFeatures.h"
#include "debug/panels/DebugConsole.h"
#include "debug/script/ScriptPlayer.h"
#include "debug/servers/LocalServers.h"
#endif

using namespace Platform;
using Game::CommandLine;

namespace {

constexpr const char* Name = "Quiet Orchard Lane";
constexpr int64_t ScriptsBegin = 1'767'261'600'000;  // a Thursday in January at ten, UTC

volatile std::sig_atomic_t interrupted = 0;

// Ctrl-C and SIGTERM end the program the normal way. They also interrupt the wait for a script's next line.
void CatchInterrupts() {
    struct sigaction action {};
    action.sa_handler = [](int signal) { interrupted = signal; };
    for (int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}

void CutNotch(int pixels) {
    Screen::SetSafeArea({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height() - pixels)});
}

double Seconds(Uint64 ticks) {
    return static_cast<double>(ticks) / static_cast<double>(SDL_GetPerformanceFrequency());
}

// F1 opens and closes the debug console, and Escape closes it. Returns true if the game must not hear of the key.
bool TakeDebugKey([[maybe_unused]] const SDL_Event& event) {
#ifndef QOL_RELEASE
    if (event.type != SDL_KEYDOWN || event.key.repeat) return false;
    const bool isOpen = Game::DebugConsole::IsOpen();
    if (event.key.keysym.sym == SDLK_F1 || (event.key.keysym.sym == SDLK_ESCAPE && isOpen)) {
        Game::DebugConsole::SetOpen(!isOpen);
        return true;
    }
#endif
    return false;
}

class Window {
public:
    bool Open(const CommandLine& options) {
        screen = WindowScreen::Open(Name, options.width, options.height);
        if (!screen) return false;
        SDL_SetWindowMinimumSize(screen->Window(), 240, 320);
        screen->FollowSize(Widest);
        screen->SetMargins(&Game::DrawLaneMargins);
        return true;
    }

    void Run() {
        if (SpritePtr icon = Assets::FindSprite("program-icon")) screen->SetIcon(*icon);
        frameBegan = SDL_GetPerformanceCounter();
        while (!App::QuitRequested() && !interrupted) {
            TakeEvents(true);
            NoticeSleep();
            Uint64 before = std::exchange(frameBegan, SDL_GetPerformanceCounter());
            if (away) {
                ShowReminder();
                if (notices.TakeClick()) {
                    SDL_RestoreWindow(screen->Window());
                    SDL_RaiseWindow(screen->Window());
                }
                SDL_Delay(50);
                continue;
            }
            const int frames = pace.FramesPerPicture();
            for (int i = 1; i <= frames; ++i) {
                if (i < frames) PutOffNextPicture();
                App::Frame(Seconds(frameBegan - before) / frames);
            }
            Show();
        }
    }

    // For scripts, which have their own input and time.
    void ShowFrame() {
        if (++unshownFrames >= pace.FramesPerPicture()) {
            unshownFrames = 0;
            TakeEvents(false);
            Show();
            frameBegan = SDL_GetPerformanceCounter();
        }
        if (unshownFrames + 1 < pace.FramesPerPicture()) PutOffNextPicture();
    }

private:
    void TakeEvents(bool withInput) {
        for (SDL_Event event; SDL_PollEvent(&event);) {
            pace.Wake();
            if (withInput && !TakeDebugKey(event)) input.Take(event);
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
        // Some desktops tell only of the focus when a window comes back.
        const bool isBack = event == SDL_WINDOWEVENT_RESTORED || event == SDL_WINDOWEVENT_FOCUS_GAINED;
        if (isBack) {
            Notifications::OpenDisplayed();
            SDL_SetWindowTitle(screen->Window(), Name);
            notices.Clear();
        }
        if (event == SDL_WINDOWEVENT_MINIMIZED) App::Pause(away = true);
        if (isBack && away) {
            App::Pause(away = false);
            ListUnseenReminders();
        }
        if (event == SDL_WINDOWEVENT_FOCUS_GAINED) App::Focus(true);
        if (event == SDL_WINDOWEVENT_FOCUS_LOST) App::Focus(false);
    }

    // No window hears that a laptop has slept. For the game that was a time in the background.
    void NoticeSleep() {
        constexpr int64_t longestFrame = 10'000;  // ms
        const int64_t now = Clock::MsSinceBoot();
        if (now - std::exchange(frameAt, now) < longestFrame || away) return;
        App::Pause(true);
        App::Pause(false);
    }

    // The notifications of the desktop tell what is new, and the game's entry in the task bar blinks.
    void ShowReminder() {
        const Notification* due = Notifications::DisplayDue();
        if (!due) return;
        SDL_SetWindowTitle(screen->Window(), Format("{0} - {1}", due->text, Name).c_str());
        SDL_FlashWindow(screen->Window(), SDL_FLASH_UNTIL_FOCUSED);
        notices.Show(due->title, due->text);
    }

    // A desktop without notifications shows them when the player is back.
    void ListUnseenReminders() {
        std::string text;
        for (const std::string& line : notices.TakeUnseen()) text += (text.empty() ? "" : "\n") + line;
        if (text.empty()) return;
        Game::CommonUtils::TellInTurn({.TitleString = Game::Localized("UI_welcome_back_title"), .DescString = text});
    }

    // A picture that is on screen already is not drawn again, which spares the battery. Without the rhythm of the
    // display the game keeps its own.
    void Show() {
        if (shown != App::PictureNumber() && !App::LastFrame().Calls().empty()) {
            pace.Compare(App::LastFrame());
            screen->Show(App::LastFrame(), Margins);
            shown = App::PictureNumber();
        }
        // An event ends the long sleep of a calm screen, but no frame comes sooner than usual.
        const int frames = pace.FramesPerPicture();
        if (frames > 1 && !SDL_WaitEventTimeout(nullptr, MillisecondsLeft(frames))) return;
        if (const int rest = MillisecondsLeft(1); rest >= 2) SDL_Delay(static_cast<Uint32>(rest));
    }

    int MillisecondsLeft(int frames) const {
        const double spent = Seconds(SDL_GetPerformanceCounter() - frameBegan);
        return std::max(static_cast<int>((double(frames) / Clock::TargetFrameRate() - spent) * 1000), 0);
    }

    static constexpr float Widest = 0.75f;  // a tablet; views are made for nothing wider
    static constexpr Color Margins{0.17f, 0.1f, 0.18f};

    std::unique_ptr<WindowScreen> screen;
    DesktopInput input;
    PicturePace pace;
    Uint64 frameBegan = 0;
    int64_t frameAt = Clock::MsSinceBoot();
    uint64_t shown = 0;     // the number of the picture on screen; 0 when the window lost it
    int unshownFrames = 0;  // of a script
    bool away = false;
    SystemNotices notices;
};

#ifndef QOL_RELEASE
int PlayScript(const CommandLine& options, Window* window) {
    std::ifstream file(options.script);
    if (options.script != "-" && (!file || std::filesystem::is_directory(options.script)))
        return std::fprintf(stderr, "cannot read %s\n", options.script.c_str()), 2;
    const Lockstep lockstep;
    Clock::UseManual(ScriptsBegin);
    Random::Shared().Seed(options.seed.value_or(1));
    if (!window) Screen::SetSize(options.width, options.height);
    CutNotch(options.notch);
    Audio::Begin(window != nullptr);
    Game::AddDebugFeatures();
    Game::StartGame();
    Game::ScriptPlayer player([window] {
        if (window) window->ShowFrame();
        if (interrupted) App::RequestQuit();
    });
    int status = player.Run(options.script == "-" ? std::cin : file, std::cout);
    Game::EndGame();
    return interrupted ? 128 + interrupted : status;
}
#endif

}

int main(int count, char** words) {
    const CommandLine options = CommandLine::Parse({words + 1, words + count}, Framework::IsDevelopmentBuild);
    const std::string usage = CommandLine::Usage(Framework::IsDevelopmentBuild);
    if (!options.problem.empty()) return std::fprintf(stderr, "%s\n%s", options.problem.c_str(), usage.c_str()), 2;
    if (options.help) return std::printf("%s\n%s", Name, usage.c_str()), 0;
    if (options.version) return std::printf("%s %s\n", Name, DeviceFacts::Get().versionName.c_str()), 0;
    if (options.verbose) Log::SetEcho(Log::Level::Info);
    CatchInterrupts();

    Files::SetFolders(options.data);
    if (!std::filesystem::is_directory(Files::ShippedFolder())) {
        std::fprintf(stderr, "%s is not whole: its folder %s is missing.\n", Name, Files::ShippedFolder().c_str());
        return 1;
    }
    const FolderLock lock(Files::DataFolder());
    if (lock.IsHeldByAnother()) {
        std::fprintf(stderr, "%s is already running with the saves in %s.\n", Name, Files::DataFolder().c_str());
        return 1;
    }
    Preferences::Open(Files::Join(Files::DataFolder(), "preferences.json"));
#ifndef QOL_RELEASE
    bool isScript = !options.script.empty();
    if (isScript && !options.show) return PlayScript(options, nullptr);
#endif

    Window window;
    if (!window.Open(options)) {
        std::fprintf(stderr, "%s needs a display, and there is none here.\n", Name);
        return 1;
    }
#ifndef QOL_RELEASE
    if (isScript) return PlayScript(options, &window);
    Game::AddDebugFeatures();
    Game::LocalServers::Instance().RunCalendar();
#endif
    CutNotch(options.notch);
    Random::Shared().Seed(options.seed.value_or(std::random_device()()));
    Audio::Begin(true);
    Game::StartGame();
    window.Run();
    Game::EndGame();
    return Sdk::StorageManager::LastSaveFailed() ? 1 : 0;
}
