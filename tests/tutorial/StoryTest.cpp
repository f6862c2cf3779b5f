#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "config/global/StoryTables.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/story/Portrait.h"
#include "tutorial/story/StorySkeletonItem.h"
#include "tutorial/story/StorySubSystem.h"
#include "tutorial/story/UIStoryController.h"
#include "ui/windows/UINameConst.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class StoryTest : public GameTest {
protected:
    static constexpr auto List = UINameConst::UINewStory;
    void SetUp() override {
        GoToBoard();
        GameBIManager::Instance().gameEventSent.Add(Unowned(
            [this](Protocol::GameEventType type, const std::string&, const std::string&) { events.push_back(type); }));
    }
    // The signpost's dialogue has four lines, the gate's three.
    bool Mend(const char* node) {
        return StorySubSystem::Instance().Trigger(StoryTrigger::DecoItemSuccess, node,
                                                  Unowned([this](bool played) { answers.push_back(played); }));
    }
    static int LineCount() { return Find(List, "Dialog/MiddleGroup/Scroll View/Viewport/Content").ChildCount(); }

    std::vector<bool> answers;
    std::vector<int> events;
};

TEST_F(StoryTest, LinesComeByThemselvesOrOnATapAndPlayOnce) {
    ASSERT_TRUE(Mend("101101"));
    Run(2.9);
    EXPECT_EQ(LineCount(), 1);
    Run(0.2);
    EXPECT_EQ(LineCount(), 2);
    Tap(List, "Dialog/MiddleGroup");
    Tap(List, "Dialog/MiddleGroup");
    EXPECT_EQ(LineCount(), 4);
    Run(3.5);
    Tap(List, "Dialog/BottomGroup/ContinueButton");
    EXPECT_TRUE(answers.empty());
    Run(0.7);
    EXPECT_FALSE(IsOpen(List));
    EXPECT_FALSE(Mend("101101"));
    EXPECT_THAT(answers, ElementsAre(true, false));
    EXPECT_THAT(events, ElementsAre(Protocol::GAME_EVENT_FTUE_39, Protocol::GAME_EVENT_FTUE_40));
}

TEST_F(StoryTest, ADialogueThatMustWaitIsNotLost) {
    Mend("101101");
    EXPECT_FALSE(Mend("101102"));
    Run(0.3);
    Tap(List, "Dialog/TopGroup/Play");  // too soon to be meant for it
    EXPECT_EQ(LineCount(), 2);
    Run(0.3);
    Tap(List, "Dialog/TopGroup/Play");
    Run(0.7);
    EXPECT_TRUE(Mend("101102"));
    UIManager::Instance().CloseWindow(List, CloseMode::Destroy);
    Run(0.1);
    EXPECT_FALSE(StorySubSystem::Instance().IsShowing());
    EXPECT_THAT(answers, ElementsAre(false, true, true));
    EXPECT_THAT(events, testing::Contains(Protocol::GAME_EVENT_FTUE_41));
}

// What follows a dialogue, such as the home screen coming back, must not happen at the login window.
TEST_F(StoryTest, NobodyGoesOnWithTheStoryOfAPlayerWhoHasLeft) {
    ASSERT_TRUE(Mend("101101"));
    Presence::Instance().End();
    UIManager::Instance().ClearAllWindows();
    Run(0.1);
    EXPECT_THAT(answers, testing::IsEmpty());
    EXPECT_TRUE(Mend("101102"));
}

TEST_F(StoryTest, EveryCharacterHasAFigure) {
    Node* stage = Node::Create("Stage", &root);
    for (int id = 1; const auto* role = Config::GlobalConfigManager::GetTableRole(id); ++id)
        EXPECT_TRUE(Portrait::Create(role->rolePrefabName, *stage, role->roleAniName)) << id;
    EXPECT_GE(stage->ChildCount(), 16);
}

TEST_F(StoryTest, EveryLineAndTipFitsItsBubbleInEveryLanguage) {
    Node *line = Views::Create("UIStory/UIStoryItem1", &root),
         *tips = Views::Create(UINameConst::UIGuidePortrait, &root);
    auto check = [](Text& label, const std::string& key) {
        label.SetText(Localized(key));
        EXPECT_NE(label.GetText(), key);
        EXPECT_FALSE(label.Fit().cutsWord) << label.GetText();
        EXPECT_LE(label.Fit().bounds.height, label.GetNode().Size().y) << label.GetText();
    };
    for (std::string language : {"en", "de", "fr", "es", "jp", "kr", "zh"}) {
        LocalizationManager::Instance().SetCurrentLocale(language);
        ASSERT_EQ(LocalizationManager::Instance().GetCurrentLocale(), language);
        for (int id = 101001; id < 120000; id += 100)
            for (auto* row = Config::GlobalConfigManager::GetTableStory(id); row;
                 row = Config::GlobalConfigManager::GetTableStory(row->next_id))
                check(line->Child<Text>("Image/decBg/DecText"), row->en);
        for (const Config::TableGuide& step : Config::GlobalConfigManager::GetGuides())
            if (!step.textGuide.empty())
                check(tips->Child<Text>(step.tipType == 0 ? "UIGuideNPC/BgImage/Text" : "UI_Guide/Text"),
                      step.textGuide);
    }
}

TEST_F(StoryTest, TheOlderWindowCompletesTheTypingBeforeItAdvances) {
    constexpr auto window = UINameConst::UIStory;
    auto text = [&] { return Find(window, "Root/Story/Text").Get<Text>()->GetText(); };
    UIStoryController::OpenStory(*Config::GlobalConfigManager::GetTableStory(103001));
    Run(0.1);
    EXPECT_THAT(Localized("story_103001"), testing::StartsWith(text()));
    EXPECT_LT(text().size(), Localized("story_103001").size());
    Tap(window, "Root/Story/NextButton");
    EXPECT_EQ(text(), Localized("story_103001"));
    for (const char* line : {"story_103002", "story_103003"}) {
        Tap(window, "Root/Story/NextButton");
        Run(1.6);
        EXPECT_EQ(text(), Localized(line));
    }
    Tap(window, "Root/Story/NextButton");
    EXPECT_FALSE(IsOpen(window));
}

TEST_F(StoryTest, AFigureOfTheOlderWindowChangesBetweenAPortraitAndAStillPicture) {
    Config::TableRoles june = *Config::GlobalConfigManager::GetTableRole(1), still = june;
    still.rolePrefabName = "";
    Node* figure = Portrait::Create("Picture", root);
    auto* item = figure->Attach<StorySkeletonItem>();
    item->Init(june, StorySkeletonItem::Stance::Behind);
    EXPECT_TRUE(figure->FindDeep("Head"));
    EXPECT_FALSE(figure->Child("Image").IsActive());
    item->ChangeImage(still);
    EXPECT_FALSE(figure->FindDeep("Head"));
    EXPECT_TRUE(figure->Child("Image").IsActive());
    EXPECT_TRUE(figure->Child<Image>("Image").GetSprite());
    EXPECT_NEAR(figure->Child<Image>("Image").GetColor().r, 166.f / 255, 1e-3);
}

}
