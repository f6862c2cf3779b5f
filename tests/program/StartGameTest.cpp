#include <SDL.h>

#include "GameTest.h"
#include "common/pool/ObjectPoolManager.h"
#include "common/pool/ObjectPoolName.h"
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "local/Services.h"
#include "platform/App.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class StartGameTest : public GameTest {};

TEST_F(StartGameTest, TheRealGameIsPlayedAndContinuedAfterARestart) {
    GoToBoard();
    Play("option coins 77", "drag cell 30 31", "run 0.5", "expect cell 31 = 100004");
    RestartGame();
    GoToBoard();
    EXPECT_EQ(Show("coins").As<int>(), 77);
    EXPECT_EQ(Show("cell", "31").As<int>(), 100004);
}

TEST_F(StartGameTest, LoadingMakesTheIconsThatWillFly) {
    StartGame();
    for (const char* pool :
         {ObjectPoolName::CommonTrail, ObjectPoolName::CommonHintStars, ObjectPoolName::ResourceItem})
        EXPECT_EQ(ObjectPoolManager::Instance().GetSubPool(pool)->ParkedCount(), 10) << pool;
}

TEST_F(StartGameTest, WithLocalServersThePlayerLogsIn) {
    Feature& feature = Feature::Create("Test");
    bool hasLoggedIn = false;
    feature.OnInitManager(ManagerStep::Other, {&feature, [&](bool isLogin) { hasLoggedIn |= isLogin; }});
    feature.ScriptKey("loggedIn", [&] { return hasLoggedIn; });
    StartGame(Network::LocalServers);
    Play("until loggedIn = true 120");
    EXPECT_GT(LocalServers::Get().CountRequests("/"), 0);
}

TEST_F(StartGameTest, TheScreenMayGoDarkWhileTheGameIsInTheBackground) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    Launch();
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    App::Pause(true);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    App::Pause(false);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST_F(StartGameTest, AReplacedSaveReloadsTheModelsAndLeadsToTheLogin) {
    Feature& feature = Feature::Create("Test");
    std::vector<std::string> steps;
    feature.OnLoad(LoadStep::OtherModels, {&feature, [&] { steps.push_back("model"); }});
    feature.OnLoad(LoadStep::OtherTables, {&feature, [&] { steps.push_back("table"); }});
    feature.OnPlayerChanged({&feature, [&] { steps.push_back("changed"); }});
    StartGame();
    EventManager::Trigger(ProfileReplacedEvent{.clear = true});
    Play("run 0.1", "expect state = BackLogin");
    EXPECT_THAT(steps, ElementsAre("table", "model", "changed", "model"));
}

}
