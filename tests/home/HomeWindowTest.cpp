#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "home/window/HomeHooks.h"
#include "home/window/UIHomeMainController.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/slots/Aux_ItemBase.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

using HomeWindow = UIHomeMainController;
constexpr auto HomePath = UINameConst::UIMainHome;
const std::string Group = "Root/Views/MainGroup/", RightBar = Group + "RightGroup/Viewport/Content/";

class HomeWindowTest : public GameTest {
protected:
    void GoHome() {
        StartGame();
        Play("option guide-finish", "run 1.5");
    }
    static Node& HomeNode(const std::string& path) { return HomeWindow::mainController->Child(path); }
};

Node* LeftBar() {
    return Registry<EntryHost>::Find(&EntryHost::place, EntryPlace::LeftBar)->parent();
}

std::string ShownIn(const Node& bar) {
    std::string names;
    for (Node* icon : bar.Children())
        if (icon->IsActiveSelf()) names += icon->Name() + " ";
    return names;
}

}

TEST_F(HomeWindowTest, PlayLeadsToTheBoardAndTheWayBackRestoresEveryGroup) {
    GoHome();
    Vec3 play = HomeWindow::mainController->MainPlayTransform()->Position();
    Vec3 settings = HomeNode(Group + "TopGroup").Position();
    Tap(HomePath, "Root/BottomGroup/Middle/Play");
    Run(3);
    ASSERT_EQ(SceneFsm::Current(), StatusType::Game);
    EXPECT_TRUE(AnimControlManager::Instance().IsShow(AnimKey::Main_ResBar));
    EXPECT_FALSE(AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom));

    Play("back", "run 3");
    EXPECT_NE(SceneFsm::Current(), StatusType::Game);
    EXPECT_EQ(HomeWindow::mainController->MainPlayTransform()->Position(), play);
    EXPECT_EQ(HomeNode(Group + "TopGroup").Position(), settings);
}

TEST_F(HomeWindowTest, OnlyAnimatedMovesCallBack) {
    GoHome();
    int calls = 0;
    auto count = Unowned([&calls] { ++calls; });
    HomeWindow::HideUI(HomeMotion::None, count);
    Screen::SetSize(768, 1024);
    EXPECT_EQ(HomeNode("").LocalPosition(), HomeWindow::hidePosition);
    HomeWindow::ShowUI(HomeMotion::None, count);
    EXPECT_EQ(HomeNode("").LocalPosition(), HomeWindow::showPosition);
    EXPECT_EQ(calls, 0);

    HomeWindow::HideUI(HomeMotion::Animated, count);
    EXPECT_EQ(calls, 0);
    HomeWindow::HideUI(HomeMotion::Animated, count);  // it counts as hidden already
    EXPECT_EQ(calls, 1);
    Run(0.4);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(HomeNode("Root/BottomGroup").AnchoredPosition().y, -400);

    AnimControlManager::Instance().AnimShow(AnimKey::World_Lockode, false, Pace::Animated, count);
    EXPECT_EQ(calls, 3);
}

TEST_F(HomeWindowTest, TheStaticCallsNeedNoWindow) {
    GoHome();
    UIManager::Close<HomeWindow>();
    Run(0.1);
    HomeWindow::HideUI(HomeMotion::Animated);
    HomeWindow::UpdateAuixControllers();
    HomeWindow::UpdateBubbles();
    HomeWindow::PlayUnLockRoomEffect(0);
    Run(0.1);
    EXPECT_EQ(LeftBar(), nullptr);
    EXPECT_FALSE(AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom));

    HomeWindow::ShowUI();
    HomeWindow::PlayUnLockRoomEffect(0);
    Run(0.1);
    EXPECT_TRUE(AnimControlManager::Instance().IsShow(AnimKey::Main_ResBar));
    EXPECT_TRUE(HomeWindow::GetRootTransform()->Child(0)->Name().starts_with("vfx_Unlock"));
}

TEST_F(HomeWindowTest, EventIconsKeepTheirOrderAlsoWhenOneIsCreatedAgain) {
    GoHome();
    for (const char* key : {"Dc_HomeCandy", "Dc_HomeDetective", "Dc_HomeWeekReward"})
        ActivityDynamicEntryManager::Instance().RegisterDynamicEntry(
            key, DynamicEntry::Of<Aux_ItemBase>(key, EntryPlace::LeftBar, "Prefabs/Home/DynamicHome_BindEmail",
                                                [] { return true; }));
    Run(2.1);
    EXPECT_EQ(ShownIn(*LeftBar()), "Dc_HomeWeekReward Dc_HomeDetective Dc_HomeCandy ");

    LeftBar()->Child("Dc_HomeWeekReward").DestroyNow();
    Run(2.1);
    EXPECT_EQ(ShownIn(*LeftBar()), "Dc_HomeWeekReward Dc_HomeDetective Dc_HomeCandy ");
}

TEST_F(HomeWindowTest, EventIconsLieAsBeforeWhenThePlayerComesBackFromTheBoard) {
    GoHome();
    const std::string order = "Dc_HomeBattlePass_1 Dc_HomeBindEmail Dc_HomePigBank Dc_HomeCardPack ";
    Node& bar = HomeNode(Group + "RightGroup/Viewport/Content");
    for (const char* key : {"Dc_HomeCardPack", "Dc_HomeBindEmail", "Dc_HomePigBank", "Dc_HomeBattlePass_1"}) {
        ActivityDynamicEntryManager::Instance().RegisterDynamicEntry(
            key, DynamicEntry::Of<Aux_ItemBase>(key, EntryPlace::RightBar, "Prefabs/Home/DynamicHome_BindEmail",
                                                [] { return true; }));
        Run(2.1);
    }
    EXPECT_EQ(ShownIn(bar), order);
    HomeWindow::HideUI(HomeMotion::Immediate);
    HomeWindow::ShowUI(HomeMotion::Immediate);
    HomeWindow::UpdateAuixControllers();
    EXPECT_EQ(ShownIn(bar), order);
}

TEST_F(HomeWindowTest, AFullSideBarPilesItsLastIconsUpAndAnEmptyOneLetsTheLaneMove) {
    GoHome();
    auto cameraY = [] { return DecoManager::Instance().GetCamera()->GetNode().Position().y; };
    Node& content = HomeNode(Group + "RightGroup/Viewport/Content");
    content.Child("ButtonRemoveAds").SetActive(true);
    for (int i = 0; i < 12; ++i) Node::Copy(content.Child("ButtonRemoveAds"), &content)->SetName(Format("Icon{0}", i));
    Run(0.1);
    const Node& pile = content.Child("More");
    Node& icon = content.Child("Icon11");
    EXPECT_EQ(pile.Child<Text>("Root/Count").GetText(), "+8");
    EXPECT_EQ(icon.Position(), pile.Position());
    auto isDrawn = [&] { return icon.Get<CanvasGroup>()->Alpha() > 0; };
    EXPECT_FALSE(isDrawn());
    Canvas* lesson = icon.Attach<Canvas>();
    Run(0.1);
    EXPECT_TRUE(isDrawn()) << "a lesson that lifts an icon above the pile shows it";
    lesson->RemoveNow();
    Tap(HomePath, RightBar + "More");
    Run(0.1);
    EXPECT_TRUE(isDrawn());
    Tap(HomePath, RightBar + "Icon11");
    EXPECT_TRUE(IsOpen(UINameConst::UISKIPADS));
    Play("back", "run 1");
    Tap(HomePath, RightBar + "More");
    Run(0.1);
    EXPECT_EQ(icon.Position(), pile.Position());

    Run(1);
    Tap(HomePath, RightBar + "More");
    Run(0.1);
    EXPECT_NE(icon.Position(), pile.Position());
    const float before = cameraY();
    Play("drag Home/UIHomeMain " + Group + "LeftGroup 0 -200", "run 1");
    EXPECT_GT(cameraY(), before);
    EXPECT_EQ(icon.Position(), pile.Position()) << "whoever touches the lane has done with the icons";

    Tap(HomePath, RightBar + "More");
    UIHomeMainController::HideUI(HomeMotion::Immediate);
    UIHomeMainController::ShowUI(HomeMotion::Immediate);
    Run(0.1);
    EXPECT_EQ(icon.Position(), pile.Position()) << "whoever leaves has done with them, too";
}

TEST_F(HomeWindowTest, HiddenSideBarsComeBackByThemselvesOrWithANewLevel) {
    GoHome();
    EXPECT_FALSE(HomeNode(Group + "TopGroup/Layout/ButtonHide").IsActive());  // there is nothing to hide yet
    HomeNode(RightBar + "ButtonRemoveAds").SetActive(true);
    Run(1.1);
    Vec3 place = HomeNode(Group + "RightGroup").Position();
    auto hide = [this] {
        Tap(HomePath, Group + "TopGroup/Layout/ButtonHide");
        Run(1.1);
        EXPECT_FALSE(HomeNode(Group + "RightGroup").IsActive());
    };
    hide();
    Run(5.5);
    EXPECT_TRUE(HomeNode(Group + "RightGroup").IsActive());
    hide();
    HomeWindow::HideUI(HomeMotion::Animated);
    EventEnum::GAME_LEVEL_UP.Raise();
    Run(0.5);
    HomeWindow::ShowUI(HomeMotion::Animated);
    Run(0.5);
    EXPECT_TRUE(HomeNode(Group + "RightGroup").IsActive());
    EXPECT_EQ(HomeNode(Group + "RightGroup").Position(), place);
}

TEST_F(HomeWindowTest, APackShowsItsCountdownUntilItsTimeIsOver) {
    GoHome();
    int64_t left = 3725;
    std::string source;
    UIManager::Close<HomeWindow>();
    const_cast<HomePack&>(*Registry<HomePack>::Find(&HomePack::kind, HomePack::NewbieGift)) = {
        .kind = HomePack::NewbieGift,
        .isOpen = Unowned([&left] { return left > 0; }),
        .secondsLeft = Unowned([&left] { return left; }),
        .open = Unowned([&source](std::string_view from) { source = from; })};
    Run(0.1);
    HomeWindow::ShowUI();
    Run(0.5);
    EXPECT_EQ(Find(HomePath, RightBar + "NewbieGift").Child<Text>("FreeTag/Text").GetText(), "1h 2m");
    Tap(HomePath, RightBar + "NewbieGift");
    EXPECT_EQ(source, "Click");

    left = 0;
    Run(1.1);
    EXPECT_FALSE(HomeNode(RightBar + "NewbieGift").IsActive());
    left = 60;
    EventEnum::Newbie_Pack_Begin.Raise();
    EXPECT_TRUE(HomeNode(RightBar + "NewbieGift").IsActive());
}

TEST_F(HomeWindowTest, TheLetterShowsWhileMailIsUnread) {
    struct Mail : MailEntrance {
        bool HasNoReadMails() const override { return unread; }
        int MailCount() const override { return 2; }
        Letter GiftLetter() const override { return gift; }
        void OpenList() override { unread = false; }
        void OpenGiftLetter() override { ++openedGifts; }
        bool unread = true;
        int openedGifts = 0;
        Letter gift{"1", "From next door"};
    } mail;
    GoHome();
    const std::string letter = Group + "TopGroup/Layout/ButtonMail";
    EXPECT_FALSE(HomeNode(letter).IsActive());
    mail.Use();
    EventEnum::GLOBAL_MAIL_UPDATED.Raise();
    EXPECT_EQ(HomeNode(letter + "/Call").Child<Text>("Text").GetText(), "From next door");
    EXPECT_TRUE(HomeNode(letter + "/Call").IsActive());
    Play("hold Home/UIHomeMain Root 40 60", "run 2", "release", "run 1.1");
    EXPECT_TRUE(HomeNode(letter + "/Call").IsActive()) << "a finger on the lane does not send her away";
    Run(7);
    UIManager::Instance().OpenWindow(UINameConst::UIPopupNoMoney);
    Run(1.1);
    EXPECT_FALSE(HomeNode(letter + "/Call").IsActive()) << "she waits behind a window";
    UIManager::Instance().CloseWindow(UINameConst::UIPopupNoMoney);
    Run(10);
    EXPECT_TRUE(HomeNode(letter + "/Call").IsActive()) << "and then has her whole time";
    Run(10);
    EXPECT_FALSE(HomeNode(letter + "/Call").IsActive()) << "the postwoman calls once";
    mail.gift.id = "2";
    Run(1.1);
    EXPECT_TRUE(HomeNode(letter + "/Call").IsActive()) << "another letter may have the same title";
    Tap(HomePath, letter + "/Call");
    EXPECT_EQ(mail.openedGifts, 1);
    EXPECT_TRUE(mail.unread) << "the list stays closed";
    mail.gift = {};
    Run(1.1);
    EXPECT_FALSE(HomeNode(letter + "/Call").IsActive()) << "it was read on another device";
    Tap(HomePath, letter);
    Run(1.1);
    EXPECT_FALSE(HomeNode(letter).IsActive());
}

TEST_F(HomeWindowTest, DecorateLeadsFromAnywhereToTheLooksOfTheNextPlace) {
    GoHome();
    Play("option coins 0", "option world-look 30 30 1", "run 0.2");
    Tap(HomePath, "Root/BottomGroup/Middle/Decration");
    Play("until panel > 0 4");

    // Also right after a start, when the lane has not been seen yet.
    RestartGame();
    Play("expect bubbles = []");
    Tap(HomePath, "Root/BottomGroup/Middle/Decration");
    Play("until panel > 0 4");
}
