#include "framework/SceneFsm.h"

#include "framework/SubSystemManager.h"
#include "platform/SceneTest.h"

using namespace Framework;

namespace {

std::vector<std::string> story;

struct TestState : IFsmState {
    TestState(StatusType type, std::string name) : type(type), name(std::move(name)) {}
    StatusType Type() const override { return type; }
    void Enter(const SceneArguments& arguments) override {
        story.push_back("enter " + name + " " + std::to_string(arguments.size()));
        if (onEnter) onEnter();
    }
    void Exit() override { story.push_back("exit " + name); }
    StatusType type;
    std::string name;
    std::function<void()> onEnter;
};

class SceneFsmTest : public SceneTest {
protected:
    void SetUp() override {
        story.clear();
        for (auto [type, name] : {std::pair(StatusType::Login, "login"),
                                  {StatusType::Home, "home"},
                                  {StatusType::LoadWorld, "world"},
                                  {StatusType::BackLogin, "back"}})
            fsm.AddState(std::make_unique<TestState>(type, name));
    }
    SceneFsm& fsm = *Platform::Node::Create("Start", &root)->Attach<SceneFsm>();
};

TEST_F(SceneFsmTest, ChangesAtTheEndOfTheFrameInTheOrderOfTheRequests) {
    fsm.ChangeState(StatusType::Login);
    EXPECT_EQ(SceneFsm::Current(), StatusType::Non);
    Frame();
    fsm.ChangeState(StatusType::Login);
    fsm.ChangeState(StatusType::Home, {1, 2});
    fsm.ChangeState(StatusType::LoadWorld);
    Platform::StopAllShared();
    Frame();
    EXPECT_THAT(story,
                testing::ElementsAre("enter login 0", "exit login", "enter home 2", "exit home", "enter world 0"));
}

TEST_F(SceneFsmTest, NothingLeadsPastAReturnToTheLogin) {
    fsm.ChangeState(StatusType::LoadWorld);
    Frame();
    fsm.BackToLogin();
    fsm.ChangeState(StatusType::Home);  // the world is ready in the same frame
    Frame();
    EXPECT_EQ(SceneFsm::Current(), StatusType::BackLogin);
    fsm.EnterGame();
    Frame();
    EXPECT_EQ(SceneFsm::Current(), StatusType::LoadWorld);
}

TEST_F(SceneFsmTest, OnlyTheLoginEntersTheGame) {
    fsm.ChangeState(StatusType::Home);
    Frame();
    fsm.EnterGame();
    Frame();
    EXPECT_EQ(SceneFsm::Current(), StatusType::Home);
    fsm.ChangeState(StatusType::Login);
    Frame();
    fsm.EnterGame();
    Frame();
    EXPECT_EQ(SceneFsm::Current(), StatusType::LoadWorld);
}

template <int N>
struct Part : GlobalSystem<Part<N>>, IInitable, IStart {
    void Init() override { story.push_back("init " + std::to_string(N)); }
    void Start() override { story.push_back("start " + std::to_string(N)); }
    void Release() override { story.push_back("release " + std::to_string(N)); }
};
struct Idle : SubSystem {};

TEST(SubSystemManagerTest, CallsInOrderAndReleasesBackwards) {
    ExpectError("AddGroup failed");
    story.clear();
    SubSystemManager registry;
    EXPECT_FALSE(registry.AddSubSystem<Idle>());
    registry.AddGroup("A");
    registry.AddSubSystem<Part<1>>();
    registry.AddSubSystem<Idle>();
    registry.AddSubSystem<Part<3>>("B");
    registry.AddSubSystem<Part<2>>("A");
    registry.Start();
    registry.Release();
    EXPECT_THAT(story, testing::ElementsAre("init 1", "init 3", "init 2", "start 1", "start 2", "start 3", "release 3",
                                            "release 2", "release 1"));
    Platform::Log::SetEcho(Platform::Log::Level::Silent);
    registry.AddGroup("A");
    EXPECT_FALSE(registry.AddGroup("A"));
    Platform::Log::SetEcho(Platform::Log::Level::Warning);
    Singletons::EndRun();
}

}
