// Small helpers that need the real game's tables, views and server.
#include "GameTest.h"
#include "platform/assets/Assets.h"
#include "platform/effects/Particles.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Common.h"
#include "spare/motion/Effects.h"
#include "spare/texts/RewardLists.h"
#include "spare/texts/ServerCountDown.h"
#include "spare/views/Global.h"

using namespace Game;

namespace {

class SharedHelpersTest : public GameTest {};

TEST_F(SharedHelpersTest, TheyFindWhatTheGameShips) {
    StartGame(Network::LocalServers);
    EXPECT_TRUE(CommonUtils::GetSelfHead());
    EXPECT_TRUE(CommonUtils::LoadAreaIconSprite("area_102"));
    EXPECT_TRUE(CommonUtils::LoadDecoItemIconSprite(101, Assets::FindAtlas("Area101Atlas")->Names().at(0)));
    EXPECT_FALSE(CommonUtils::LoadDecoItemIconSprite(101, ""));

    Text* label = Node::Create("label", &root)->Attach<Text>();
    label->SetText(" UI_button_ok\n");
    Global::SetLocal(label->GetNode());
    EXPECT_EQ(label->GetText(), Localized("UI_button_ok"));

    for (auto [cents, cap] : {std::pair{198, 0}, {199, 5}, {498, 5}, {499, 10}, {4998, 10}, {4999, 20}}) {
        SavedCommon().revenueUSDCents = cents;
        EXPECT_EQ(CommonUtils::GetPaymentCap(), cap) << cents;
    }

    const auto now = static_cast<int64_t>(APIManager::Instance().GetServerTime() / 1000);
    bool isOver = true;
    EXPECT_EQ(CommonUtils::CountDown(now + 61, isOver, "over"), "01:01");
    EXPECT_FALSE(isOver);
    EXPECT_EQ(CommonUtils::CountDown(now, isOver, "over"), "over");
    EXPECT_TRUE(isOver);

    Node* stage = Node::Create("stage", &root);
    CommonUtils::PlayOneShotParticle(*stage, "Prefabs/Effects/nothing", 1);
    CommonUtils::PlayOneShotParticle(*stage, "Prefabs/Effects/vfx_Stars_001", 1);
    ASSERT_EQ(stage->ChildCount(), 1);
    ParticleSystemUtils::Stop(stage);
    ParticleSystemUtils::Play(stage);
    EXPECT_TRUE(stage->GetInChildren<Particles>().at(0)->IsAlive());
    Run(1.1);
    EXPECT_EQ(stage->ChildCount(), 0);
}

}
