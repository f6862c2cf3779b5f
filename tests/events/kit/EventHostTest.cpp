#include "events/kit/views/EventHost.h"

#include "GameTest.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class EventHostTest : public GameTest {
protected:
    static constexpr std::string_view Hens = "Activity/LuckyGoldenEgg/UILuckyGoldenEggMain",
                                      Bubble = "Root/Host/Speech";

    void Open() {
        Play(Format("option open {0}", Hens), "run 0.5");
        window = UIManager::Instance().GetOpenedWindowByPath(Hens);
        ASSERT_TRUE(window);
    }
    // Returns an empty text while the host is silent.
    std::string Heard() const {
        const Node& bubble = window->Child(Bubble);
        return bubble.IsActive() ? bubble.Child<Text>("Text").GetText() : "";
    }

    Ref<UIWindow> window;
};

TEST_F(EventHostTest, TheHostGreetsOnceADayAndThenSpeaksOnlyWhenSomethingHappens) {
    GoToBoard();
    Open();
    EXPECT_EQ(Heard(), Localized("hen_house_host"));
    Run(5);
    EXPECT_EQ(Heard(), "");
    window->CloseNow();
    Open();
    EXPECT_EQ(Heard(), "");

    std::string last;
    for (int i = 0; i < 12; ++i) {
        EventHost::Say(*window, HostLine::Found);
        EXPECT_NE(Heard(), last);
        last = Heard();
    }
    EventHost::Say(*window, HostLine::Gone);
    EXPECT_EQ(Heard(), last) << "nobody could read it";
    Run(4.1);
    EXPECT_TRUE(Heard() == Localized("hen_house_gone_1") || Heard() == Localized("hen_house_gone_2") ||
                Heard() == Localized("hen_house_gone_3"))
        << Heard();
    Run(5);
    EXPECT_EQ(Heard(), "");
}

TEST_F(EventHostTest, EveryLineFitsTheBubbleInEveryLanguage) {
    StartGame();
    const std::pair<const char*, std::string_view> events[] = {
        {"hen_house", "Activity/LuckyGoldenEgg/UILuckyGoldenEggMain"},
        {"key_hunt", "Activity/TreasureHunt/UITreasureHuntMain"},
        {"big_dig", "Activity/GardenTreasure/UIGardenTreasureMain"},
        {"pond_tidy", "Activity/FishPondCleanup/UIFishPondCleanupMain"},
        {"butterfly", "Activity/ButterflyWorkShop/UIButterflyWorkShopMain"},
        {"melon2", "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonMain"},
        {"melon3", "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain"},
        {"melon5", "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveMain"}};
    for (const auto& [event, path] : events) {
        Node* view = Views::Create(path, &root);
        ASSERT_TRUE(view) << path;
        auto& label = view->FindDeep("Speech")->Child<Text>("Text");
        for (const char* language : {"en", "de", "fr", "es", "jp", "kr", "zh"})
            for (const char* moment : {"found", "none", "gone"})
                for (int line = 1; line <= 3; ++line) {
                    LocalizationManager::Instance().SetCurrentLocale(language);
                    const std::string key = Format("{0}_{1}_{2}", event, moment, line);
                    label.SetText(Localized(key));
                    EXPECT_NE(label.GetText(), key);
                    EXPECT_FALSE(label.Fit().cutsWord) << label.GetText();
                    EXPECT_LE(label.Fit().bounds.height, label.GetNode().Size().y) << label.GetText();
                }
        view->DestroyNow();
    }
}

}
