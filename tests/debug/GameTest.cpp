#include "GameTest.h"

#include <unistd.h>

#include <filesystem>
#include <optional>

#include "debug/DebugFeatures.h"
#include "debug/script/ScriptPlayer.h"
#include "debug/script/ScriptWorld.h"
#include "debug/servers/LocalServers.h"
#include "platform/assets/Assets.h"
#include "platform/core/Random.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/net/Http.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/ClickAnswer.h"
#include "program/StartGame.h"
#include "sdk/api/APIManager.h"

using namespace Game;

namespace {

// What a test opens itself, between the frames, counts as called for by a button.
std::optional<ClickAnswer> callOfTest;

struct Frames {
    Frames() { callOfTest.reset(); }
    ~Frames() { callOfTest.emplace(); }
};

}

// The save lies in memory if possible, because the disk would take most of a test's time.
GameTest::GameTest()
    : folder((std::filesystem::exists("/dev/shm") ? "/dev/shm/" : testing::TempDir()) + "game-test-" +
             std::to_string(getpid())) {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Files::SetFolders(folder);
    Preferences::Open(Files::Join(folder, "preferences.json"));
    Clock::UseManual(StartTime);
    Random::Shared().Seed(1);
    Screen::SetSize(768, 1366);
}

GameTest::~GameTest() {
    callOfTest.reset();
    Preferences::Open("");
    Assets::SetFolders({});
    Files::SetFolders("/nowhere", "/nowhere");
    Http::PretendReachability(-1);
    std::filesystem::remove_all(folder + "-killed");
    std::filesystem::remove_all(folder);
}

void GameTest::TearDown() {
    if (player) QuitGame();
    SceneTest::TearDown();
}

void GameTest::Launch(Network wanted) {
    if (player) throw std::logic_error("the game is running already");
    network = wanted;
    if (network == Network::None) LocalServers::Instance().Disable();
    AddDebugFeatures();
    Game::StartGame();
    if (network == Network::None) Sdk::APIManager::Instance().TrustDeviceClock();
    player = std::make_unique<ScriptPlayer>();
}

void GameTest::StartGame(Network wanted) {
    Launch(wanted);
    const Frames frames;
    player->WaitForLoading();
}

void GameTest::QuitGame() {
    player.reset();
    EndGame();
    App::Begin();
}

void GameTest::GoToBoard() {
    if (!player) StartGame();
    Play("option board");
}

void GameTest::RestartGame() {
    QuitGame();
    StartGame(network);
}

void GameTest::KillGame() {
    std::filesystem::remove_all(folder + "-killed");
    std::filesystem::copy(folder, folder + "-killed", std::filesystem::copy_options::recursive);
}

void GameTest::ReturnToKill() {
    if (!std::filesystem::exists(folder + "-killed")) throw std::logic_error("the game was not killed");
    if (player) QuitGame();
    Preferences::Open("");
    std::filesystem::remove_all(folder);
    std::filesystem::copy(folder + "-killed", folder, std::filesystem::copy_options::recursive);
    Preferences::Open(Files::Join(folder, "preferences.json"));
}

void GameTest::RestartKilledGame() {
    ReturnToKill();
    StartGame(network);
}

void GameTest::Run(double seconds) {
    PlayLine("run " + std::to_string(seconds));
}

void GameTest::PlayLine(const std::string& line) {
    if (!player) throw std::logic_error("call StartGame or GoToBoard first");
    const Frames frames;
    try {
        player->Do(line);
    } catch (const ScriptFailure& failure) {
        throw ScriptFailure(line + ": " + failure.what());
    }
}

JsonValue GameTest::Show(const std::string& key, const std::string& argument) {
    return ScriptWorld::Read(key, argument);
}

bool GameTest::IsOpen(std::string_view window) {
    return std::ranges::any_of(ScriptWorld::Windows(), [&](const auto& open) { return open.first == window; });
}

Node& GameTest::Find(std::string_view window, std::string_view path) {
    return ScriptWorld::FindNode(std::string(window), std::string(path));
}

void GameTest::Tap(std::string_view window, std::string_view path) {
    PlayLine(Format("tap \"{0}\" \"{1}\"", window, path));
}
