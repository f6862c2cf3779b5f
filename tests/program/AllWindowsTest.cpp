// Opens every registered window with its sample in the real game. To look at one that fails:
//   printf 'option board\noption open PATH\nrun 1\nshot out.png\n' | build/dev/orchard --script -
#include <optional>
#include <set>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "events/hunts/dig/GardenTreasureModel.h"
#include "events/kit/EventTrial.h"
#include "events/kit/guides/EventGuide.h"
#include "events/offers/mystery/MysteryGiftModel.h"
#include "events/passes/BattlePassModel.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/screen/MergeMainController.h"
#include "liveops/entries/EntryPile.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/LessonFaults.h"
#include "tutorial/UIGuidePortraitController.h"
#include "ui/TextFaults.h"
#include "ui/UseFaults.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

struct ScreenSize {
    int width, height;
};
constexpr ScreenSize NarrowestScreen{630, 1366};
constexpr ScreenSize AllScreens[] = {NarrowestScreen, {768, 1366}, {854, 1366}, {1024, 1366}};

class AllWindowsTest : public GameTest {
protected:
    void GoToBoardIn(const std::string& locale, ScreenSize screen) {
        Screen::SetSize(screen.width, screen.height);
        StartGame();
        LocalizationManager::Instance().SetCurrentLocale(locale);
        RestartGame();  // windows are translated when they are created
        ASSERT_EQ(LocalizationManager::Instance().GetCurrentLocale(), locale);
        GoToBoard();
        Run(1);  // lets the start-up finish, so that its log is not blamed on the first window
    }

    void CheckAllWindows(const std::string& locale, ScreenSize screen) {
        GoToBoardIn(locale, screen);
        std::vector<std::string> paths = UIManager::Instance().RegisteredPaths();
        ASSERT_FALSE(paths.empty());
        for (const std::string& path : paths) {
            SCOPED_TRACE(Format("{0} in {1} at {2}x{3}", path, locale, screen.width, screen.height));
            Log::ClearEntries();
            CheckWindow(path);
            for (const Log::Entry& error : Log::Entries(Log::Level::Error)) ADD_FAILURE() << error.text;
        }
        // The samples have started every event, so now both screens are as full as they get.
        for (std::string_view name : {UINameConst::MergeMain, UINameConst::UIMainHome}) {
            SCOPED_TRACE(Format("{0} with all events, in {1} at {2}x{3}", name, locale, screen.width, screen.height));
            if (name == UINameConst::UIMainHome) GoHome();
            UIWindow* screenful = UIManager::Instance().GetOpenedWindowByPath(name);
            Run(2);                              // until all icons have come
            if (name == UINameConst::MergeMain)  // the strip has room for all
                screenful->Child<Button>("Root/TaskList/Viewport/Content/More").clicked.Raise();
            for (const std::string& fault : LastingFaults(screenful)) ADD_FAILURE() << fault;
        }
    }

    // Plays the lessons of all events in their windows, and points at each icon of both screens.
    void CheckAllLessons(const std::string& locale, ScreenSize screen) {
        GoToBoardIn(locale, screen);
        SCOPED_TRACE(Format("in {0} at {1}x{2}", locale, screen.width, screen.height));
        const std::set<std::string> usual = ShownWindows();
        std::set<int> seen;
        for (const std::string& path : UIManager::Instance().RegisteredPaths()) {
            SCOPED_TRACE(path);
            seen.merge(CheckLessonsOf(path));
            CloseAllBut(usual);
        }
        EXPECT_GT(seen.size(), 70u) << "do the samples still start their lessons?";
        PointAtEntries();
        GoHome();
        PointAtEntries();
    }

    using Way = bool (*)(UIWindow&);  // out of a window; false if it has none of that kind

    // Returns the windows that are open after the player has left the sample at `path`.
    static std::optional<std::set<std::string>> LeadsTo(const std::string& path, Way leave) {
        UIManager& ui = UIManager::Instance();
        const std::set<std::string> before = ShownWindows();
        Ref<UIWindow> window = ui.OpenSample(path);
        for (int frame = 0; frame < 6; ++frame) Frame(0.2);
        const bool hasLeft = window && leave(*window);
        for (int frame = 0; frame < 8 && hasLeft; ++frame) Frame(0.2);
        const std::set<std::string> after = CloseAllBut(before);
        return hasLeft ? std::optional(after) : std::nullopt;
    }

    static std::string WordsOn(const Button& button) {
        std::string words;
        for (const Text* text : button.GetNode().GetInChildren<Text>(false)) words += text->GetText() + "\n";
        return words;
    }
    static std::set<std::string> NumberedButtons(const std::string& path) {
        const std::set<std::string> before = ShownWindows();
        Ref<UIWindow> window = UIManager::Instance().OpenSample(path);
        for (int frame = 0; frame < 6; ++frame) Frame(0.2);
        std::set<std::string> buttons;
        if (window)
            for (Button* button : window->GetNode().GetInChildren<Button>(false))
                if (button->CanBeUsed() && WordsOn(*button).find_first_of("0123456789") != std::string::npos)
                    buttons.insert(button->GetNode().Path());
        CloseAllBut(before);
        return buttons;
    }
    struct Payment {
        int gems = 0, coins = 0;
        std::string words;  // on the button
    };
    // Taps the button in a fresh sample, for a player with so many of both.
    Payment PayAt(const std::string& path, const std::string& buttonPath, int gems, int coins) {
        const std::set<std::string> before = ShownWindows();
        Ref<UIWindow> window = UIManager::Instance().OpenSample(path);
        Play(Format("option gems {0}", gems), Format("option coins {0}", coins));
        for (int frame = 0; frame < 6; ++frame) Frame(0.2);
        Payment payment;
        if (window)
            for (Button* button : window->GetNode().GetInChildren<Button>(false)) {
                if (button->GetNode().Path() != buttonPath || !button->CanBeUsed()) continue;
                payment.words = WordsOn(*button);
                button->clicked.Raise();
                payment.gems = gems - Show("gems").As<int>();
                payment.coins = coins - Show("coins").As<int>();
                break;
            }
        CloseAllBut(before);
        return payment;
    }

private:
    static std::set<std::string> ShownWindows() {
        std::set<std::string> names;
        for (UIWindow* shown : UIManager::Instance().ShownWindows()) names.insert(shown->WindowName());
        return names;
    }

    // Returns what it has closed.
    static std::set<std::string> CloseAllBut(const std::set<std::string>& before) {
        std::set<std::string> opened = ShownWindows();
        for (const std::string& name : before) opened.erase(name);
        for (const std::string& name : opened) UIManager::Instance().CloseWindow(name, CloseMode::Destroy);
        Frame();
        return opened;
    }

    // Closes whatever pops up there.
    void GoHome() {
        Play("back", "until state BackHome 5");
        for (int quietFrames = 0; quietFrames < 20; ++quietFrames) {
            Frame(0.2);
            UIWindow* front = UIManager::Instance().ShownWindows().back();
            if (front->uiWindowLayer == UIWindowLayer::Currency || front->WindowName() == UINameConst::UIMainHome)
                continue;
            front->CloseNow();
            quietFrames = 0;
        }
    }

    // Icons that find no room are covered on purpose.
    static std::vector<std::string> PathsUnderPiles(const Node& node) {
        std::vector<std::string> paths;
        for (const Node* child : node.Children()) {
            if (EntryPile::Over(*child)) paths.push_back(child->Path());
            for (std::string& path : PathsUnderPiles(*child)) paths.push_back(std::move(path));
        }
        return paths;
    }

    // What a motion hides at first comes into sight within a few seconds.
    static std::vector<std::string> LastingFaults(Ref<UIWindow> window) {
        std::vector<std::string> lasting = FindUseFaults(window->GetNode());
        for (int look = 0; look < 6 && !lasting.empty(); ++look) {
            for (int frame = 0; frame < 5; ++frame) Frame(0.2);
            if (!window) return {};
            std::vector<std::string> now = FindUseFaults(window->GetNode());
            std::erase_if(lasting, [&](const std::string& fault) { return !std::ranges::count(now, fault); });
        }
        if (!lasting.empty())
            for (const std::string& icon : PathsUnderPiles(window->GetNode()))
                std::erase_if(lasting, [&](const std::string& fault) { return fault.find(icon) != fault.npos; });
        return lasting;
    }

    // Opens the sample for a player who has not learned about any event, plays the lessons that come, and returns them.
    std::set<int> CheckLessonsOf(const std::string& path) {
        constexpr int mostSteps = 8;
        std::set<int> seen;
        for (const Config::TableGuide& row : Config::GlobalConfigManager::GetGuides())
            if (row.lesson != 0) Play("option guide-forget " + std::to_string(row.id));
        Play("set-clock -60");  // An event waits after another one's lesson, but not if the clock was wrong.
        UIManager::Instance().OpenSample(path);
        for (int step = 0; step < mostSteps && IsLessonShown(); ++step) {
            seen.insert(CheckLesson());
            GuideSubSystem::Instance().FinishCurrent(GuideFinish::Played);
        }
        Play("option guide-finish");
        return seen;
    }

    // Waits for the window's opening and the step's delay.
    static bool IsLessonShown() {
        for (int frame = 0; frame < 10; ++frame) {
            const auto* lesson = UIManager::Opened<UIGuidePortraitController>();
            if (lesson && !lesson->IsAside()) return true;
            Frame(0.2);
        }
        return false;
    }

    static int CheckLesson() {
        for (int frame = 0; frame < 3; ++frame) Frame(0.2);  // past the entrance
        const Config::TableGuide* row = GuideSubSystem::Instance().CurrentConfig();
        if (!row) return 0;
        SCOPED_TRACE(Format("lesson {0}", int{row->id}));
        for (const std::string& fault : FindLessonFaults()) ADD_FAILURE() << fault;
        if (auto* lesson = UIManager::Opened<UIGuidePortraitController>())
            for (const std::string& fault : FindTextFaults(lesson->GetNode())) ADD_FAILURE() << fault;
        return row->id;
    }

    // Any icon may be introduced.
    void PointAtEntries() {
        constexpr auto longest = GardenTreasureStart;
        for (const auto& entry : Show("entries")) {
            const auto key = entry.value.As<std::string>();
            SCOPED_TRACE(key);
            Play("option guide-forget " + std::to_string(int(longest)));
            if (IntroduceEntry(key, longest) && IsLessonShown()) CheckLesson();
            GuideSubSystem::Instance().CloseCurrent(GuideLimits::Lift);
        }
        Play("option guide-finish");
    }

    static void CheckWindow(const std::string& path) {
        const std::set<std::string> before = ShownWindows();
        Ref<UIWindow> window = UIManager::Instance().OpenSample(path);
        for (int frame = 0; frame < 4; ++frame) Frame(0.2);  // past the opening animation
        if (!window)
            ADD_FAILURE() << "the window does not open, or closes at once: give it a sample that keeps it open";
        else
            for (const auto& faults : {FindTextFaults(window->GetNode()), LastingFaults(window)})
                for (const std::string& fault : faults) ADD_FAILURE() << fault;
        const bool isDimmedTwice = window && window->GetNode().Find("UIMask (Copy)") && window->GetNode().Find("Dim");
        EXPECT_FALSE(isDimmedTwice) << "take <Dim/> out of the view: the catalogue gives the window a backdrop";
        CloseAllBut(before);
    }
};

// What appears on the merge screen for a while shares the little room between the orders and the cells.
TEST_F(AllWindowsTest, NothingOnTheMergeScreenHidesAnythingElse) {
    Screen::SetSize(NarrowestScreen.width, NarrowestScreen.height);
    GoToBoard();
    for (const char* event : {"combo", "pass5"}) EventTrials::StartAndJoin(*EventTrials::Find(event).model);
    Run(3);
    MergeManager::Instance().AddUnlimitedProductTime(600'000, MergeBoardEnum::Main);
    const auto& season = dynamic_cast<BattlePassModel&>(*EventTrials::Find("pass5").model);
    for (int difficulty : {1, 9, 100}) {  // one for each of its notes
        auto tasks = season.Sheets().Tasks.Where([&](const auto& task) { return task.difficulty == difficulty; });
        season.Edition().bus.taskComplete.Raise(tasks[0]->id, 1, tasks[0]->number, 1, season.Edition().number);
    }
    Run(1.2);
    EXPECT_THAT(FindUseFaults(MergeMainController::Get()->GetNode()), testing::IsEmpty());
}

TEST_F(AllWindowsTest, GermanFitsTheNarrowestScreen) {
    CheckAllWindows("de", NarrowestScreen);
}

TEST_F(AllWindowsTest, NoLessonLiesOnWhatItExplainsOrOnWords) {
    CheckAllLessons("de", NarrowestScreen);
}

// Whatever follows a window must follow on each way out of it.
TEST_F(AllWindowsTest, EachWayOutOfAWindowLeadsToTheSame) {
    GoToBoard();
    Run(1);
    constexpr Way cross = [](UIWindow& window) {
        for (Button* button : window.GetNode().GetInChildren<Button>(false))
            if (button->GetNode().Name().find("Close") != std::string::npos) return button->clicked.Raise(), true;
        return false;
    };
    constexpr Way backKey = [](UIWindow& window) { return window.PressBack(); };
    constexpr Way beside = [](UIWindow& window) {
        if (!window.GetNode().Find("UIMask (Copy)")) return false;
        window.ClickUIMask();
        return true;
    };
    for (const std::string& path : UIManager::Instance().RegisteredPaths()) {
        // The first belongs to the phone. The second asks whoever taps its cross.
        if (path == "Device/UIAdSpot" || path == UINameConst::UIPopupMysteryGift) continue;
        for (Way way : {backKey, beside}) {
            // Pop-ups that come by themselves are no difference that lasts.
            bool isSame = false;
            for (int look = 0; look < 4 && !isSame; ++look) {
                const auto expected = LeadsTo(path, cross), found = expected ? LeadsTo(path, way) : expected;
                isSame = !found || found == expected;
            }
            EXPECT_TRUE(isSame) << path << (way == backKey ? ": the back key" : ": a tap on the backdrop")
                                << " leads elsewhere than the close button";
        }
    }
}

TEST_F(AllWindowsTest, EachPriceIsTheOneOnItsButton) {
    GoToBoard();
    Play("option level 30", "run 2");
    constexpr int plenty = 90'000;
    std::set<std::string> shops;
    for (const std::string& path : UIManager::Instance().RegisteredPaths())
        for (const std::string& button : NumberedButtons(path)) {
            const Payment full = PayAt(path, button, plenty, plenty);
            const int price = std::max(full.gems, full.coins);
            if (price < 1) continue;
            SCOPED_TRACE(button);
            shops.insert(path);
            EXPECT_THAT(full.words, testing::HasSubstr(Utils::FormatNumber(price)));
            const Payment lacking = PayAt(path, button, std::max(full.gems - 1, 0), std::max(full.coins - 1, 0));
            EXPECT_EQ(std::max(lacking.gems, lacking.coins), 0) << "one less is enough";
        }
    EXPECT_GT(shops.size(), 5u) << "do the samples still sell anything?";
}

class AllWindowsLong : public AllWindowsTest,
                       public testing::WithParamInterface<std::tuple<std::string, ScreenSize>> {};

TEST_P(AllWindowsLong, EveryLanguageFitsEveryScreen) {
    CheckAllWindows(std::get<std::string>(GetParam()), std::get<ScreenSize>(GetParam()));
}

TEST_P(AllWindowsLong, NoLessonLiesOnWhatItExplainsOrOnWords) {
    CheckAllLessons(std::get<std::string>(GetParam()), std::get<ScreenSize>(GetParam()));
}

INSTANTIATE_TEST_SUITE_P(, AllWindowsLong,
                         testing::Combine(testing::ValuesIn(LocaleConfigManager::SupportedLocales()),
                                          testing::ValuesIn(AllScreens)),
                         [](const auto& test) {
                             return Format("{0}_{1}", std::get<0>(test.param), std::get<1>(test.param).width);
                         });

}
