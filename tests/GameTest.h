#pragma once
// Base of tests that run the real game: all features, the shipped tables and views, and a new player with a save of
// their own. Only frames move the clock, and the random numbers are seeded.
//
//   TEST_F(GameTest, ATapOnTheTreeCostsEnergy) {
//       GoToBoard();
//       Play("option energy 20", "drag cell 30 31", "run 0.5", "tap cell 31");
//       EXPECT_EQ(UserData::Instance().GetRes(UserData::Energy), 19);
//   }
//
// There is no network unless the test begins with StartGame(Network::LocalServers). To add a feature of the test's own,
// register it on Feature::Create("Name") before the game starts.
#include <memory>
#include <string>

#include "framework/Game.h"
#include "platform/SceneTest.h"
#include "platform/core/Lockstep.h"
#include "platform/data/JsonValue.h"

namespace Game {
class ScriptPlayer;
}

class GameTest : public SceneTest {
protected:
    enum class Network { None, LocalServers };
    static constexpr int64_t StartTime = 1'767'261'600'000;  // Thursday, 1 January 2026, 10:00 UTC, as in scripts

    GameTest();
    ~GameTest() override;
    void TearDown() override;

    // Starts the game and returns before its first frame, for tests of the start itself.
    void Launch(Network network = Network::None);
    // Starts the game and returns at home. Consent and login are passed, and the opening is skipped.
    void StartGame(Network network = Network::None);
    // Starts the game if necessary and takes the shortest way to the merge board, like `option board`.
    void GoToBoard();
    // Quits the normal way and starts again with what was saved.
    void RestartGame();
    void QuitGame();
    // A kill in two halves, since a test cannot end the game in the middle of a frame. Call the first at the instant of
    // the kill. The second starts the game with what lay on disk then, the servers' files included.
    void KillGame();
    void RestartKilledGame();
    // The first step of the second half: the game does not run, and its files are those of the kill.
    void ReturnToKill();

    void Run(double seconds);
    // Runs commands of play scripts. One that fails ends the test.
    template <class... Lines>
    void Play(const Lines&... lines) {
        (PlayLine(lines), ...);
    }
    // Returns the value of a script key: Show("coins").As<int>(), Show("cell", "31").
    static Platform::JsonValue Show(const std::string& key, const std::string& argument = {});

    static bool IsOpen(std::string_view window);
    // These two end the test unless the node is shown. Tap goes through the input system, as a finger would.
    static Platform::Node& Find(std::string_view window, std::string_view path);
    void Tap(std::string_view window, std::string_view path);

private:
    void PlayLine(const std::string& line);

    const Platform::Lockstep lockstep;
    const std::string folder;
    Network network = Network::None;
    std::unique_ptr<Game::ScriptPlayer> player;  // null while the game is not running
};
