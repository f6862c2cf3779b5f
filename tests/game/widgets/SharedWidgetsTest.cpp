#include <utility>

#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "common/pool/ObjectPoolManager.h"
#include "common/pool/ObjectPoolName.h"
#include "game/economy/UserData.h"
#include "game/widgets/CommonRewardItem.h"
#include "game/widgets/UIMainRewardItemController.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/player/HeadIconNode.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class SharedWidgetsTest : public GameTest {
protected:
    static constexpr const char* Sample = "Samples/SharedWidgets";
    void SetUp() override {
        GoToBoard();
        Play("option open Samples/SharedWidgets", "run 0.2");
    }
};

TEST_F(SharedWidgetsTest, RewardCellsShowCountAndInformationWhereTheyMatter) {
    Node& cell = Find(Sample, "Root/Cells/Cell3");
    cell.Get<CommonRewardItem>()->Init({UserData::Coin, 1});
    EXPECT_FALSE(cell.Child("Text").IsActive() || cell.Child("TipsBtn").IsActive());
    EXPECT_EQ(cell.Child<Text>("Text").GetText(), "");  // a flight shows the hidden text
    cell.Get<CommonRewardItem>()->Init({11003, 3});
    EXPECT_EQ(Find(Sample, "Root/Cells/Cell3/Text").Get<Text>()->GetText(), "x3");
    EXPECT_EQ(cell.Child<Image>("Icon").GetSprite(), UserData::GetResourceIcon(11003));
    Tap(Sample, "Root/Cells/Cell3/TipsBtn");
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupMergeInformation));

    Node& progress = Find(Sample, "Root/Progress");
    progress.SetActive(false);
    EXPECT_EQ(progress.Child<Slider>("Slider").Value(), 0);
    EXPECT_EQ(progress.Child<Text>("Slider/progressinfo").GetText(), "0.0%");

    SubPool* shopCells = ObjectPoolManager::Instance().GetSubPool(ObjectPoolName::ShopItemFlashPath);
    EXPECT_EQ(shopCells ? shopCells->ParkedCount() : 0, 6);
    EXPECT_EQ(ObjectPoolManager::Instance().Spawn("Prefabs/Common/RewardTip"), nullptr);
}

TEST_F(SharedWidgetsTest, TheRewardBoxFliesStraightToItsTarget) {
    Play("option open Home/UIMainRewardItem", "run 0.5");
    Node& box = Find(UIMainRewardItemController::Path, "Root/Package");
    auto* window = box.GetInParents<UIMainRewardItemController>();
    const Vec3 start = window->GetNode().Position(), way{2, 3, 0};
    window->RewardBoxHide(start + way, 1);
    Run(0.3);
    const Vec3 flown = box.Position() - start;
    EXPECT_GT(flown.x, 0.1);
    EXPECT_NEAR(flown.y / flown.x, 1.5, 0.01);
    Run(0.8);
    EXPECT_LT((box.Position() - start - way).Length(), 1e-3);
}

TEST_F(SharedWidgetsTest, OnlyThePlayersOwnIconsFollowANewHead) {
    auto shown = [](const std::string& part) {
        return Find(Sample, "Root/Heads/" + part).Get<Image>()->GetSprite()->name;
    };
    EXPECT_EQ(shown("Robot/HeadIconFrame"), "frame-gold");
    EXPECT_EQ(shown("BoardMe/HeadIconFrame"), "frame-sunny");
    Find(Sample, "Root/Heads/Me").Get<HeadIconNode>()->SetAvatarViewState({.HeadIconId = 2});
    EventEnum::UPDATE_HEAD.Raise({.HeadIconId = 5, .IsMe = true});
    EXPECT_EQ(shown("Me/HeadIcon"), "head_2");
    EXPECT_EQ(shown("BoardMe/HeadIcon"), "head_5");
    EXPECT_EQ(shown("BoardMe/HeadIconFrame"), "frame-wood");
}

TEST_F(SharedWidgetsTest, AMissingPictureIsLoggedOnce) {
    Log::ClearEntries();
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(UserData::GetResourceIcon(123456));
    ASSERT_EQ(Log::Entries().size(), 1u);
    EXPECT_NE(Log::Entries()[0].text.find("123456"), std::string::npos);
}

TEST_F(SharedWidgetsTest, ARivalWithAHeadOfANewerVersionStillHasAFaceAndAFrame) {
    Node& robot = Find(Sample, "Root/Heads/Robot");
    robot.Get<HeadIconNode>()->SetAvatarViewState({.HeadIconId = 9999});
    for (auto [part, sprite] : {std::pair("HeadIcon", "head_0"), {"HeadIconFrame", "frame-wood"}}) {
        const Image& image = robot.Child<Image>(part);
        ASSERT_TRUE(image.IsEnabled() && image.GetSprite()) << part;
        EXPECT_EQ(image.GetSprite()->name, sprite);
    }
}

}
