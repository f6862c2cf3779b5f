#pragma once
// Base of tests that mend the lane with a finger, at home.
#include "decoration/world/ShownWorldTest.h"
#include "decoration/world/ui/DecoSelectUI.h"
#include "decoration/world/ui/Main_WorldDecorationController.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Common.h"
#include "tutorial/story/StorySubSystem.h"
#include "tutorial/story/UINewStoryController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

class LaneTest : public ShownWorldTest {
protected:
    static constexpr std::string_view HomeWindow = Game::UINameConst::UIMainHome;
    static constexpr int Gate = 101102, Wall = 101103;
    static inline const std::string Buy = "SelectUI/SelectFurnituresGroup/SureSelectButton",
                                    Cancel = "SelectUI/SelectFurnituresGroup/CloseSelectButton",
                                    Cell = "SelectUI/LayoutGroup/FurnituresLayout/FurnitureItem";

    // Level 20 lies so far from the next one that no level-up comes between.
    void Arrive(int mended, int coins, Network network = Network::None) {
        StartGame(network);
        // Without an address, the e-mail offer would open over the lane.
        Sdk::SavedCommon().email = "robin@example.org";
        Play("option guide-finish", "option level 20", "option deco-mend " + std::to_string(mended),
             "option coins " + std::to_string(coins), "run 0.5");
    }
    void OpenNext() {
        Tap(HomeWindow, "Root/BottomGroup/Middle/Decration");
        Play("until panel > 0 4", "run 0.5");
    }
    // Skips the dialogues and closes the pop-ups until the panel is idle. Returns the windows in the order they came.
    std::vector<std::string> WatchToTheEnd() {
        std::vector<std::string> seen;
        for (int step = 0; step < 300 && Lane().Panel().IsBusy(); ++step) {
            Run(0.2);
            Game::UIWindow& front = *Game::UIManager::Instance().ShownWindows().back();
            if (front.WindowName() == HomeWindow || front.WindowName() == Game::UINameConst::UICurrencyGroup) {
                EXPECT_EQ(Platform::Input::IsLocked(), Lane().Panel().IsBusy());
                continue;
            }
            if (seen.empty() || seen.back() != front.WindowName()) seen.push_back(front.WindowName());
            if (front.WindowName() == Game::UINameConst::UINewStory)
                Game::UINewStoryController::ExitStory([] { Game::StorySubSystem::Instance().ExitStory(); });
            else if (Lane().Panel().IsBusy())
                Play("back");
        }
        EXPECT_FALSE(Lane().Panel().IsBusy());
        Run(0.6);
        EXPECT_FALSE(Lane().IsPanelOpen());
        EXPECT_FALSE(Platform::Input::IsLocked());
        return seen;
    }

    static Game::Main_WorldDecorationController& Lane() {
        return *Game::Main_WorldDecorationController::mainController;
    }
    static int Next() { return Deco().CurrentWorld()->GetSuggestNode()->Id(); }
    static int Number(const std::string& key, const std::string& argument = {}) {
        return Show(key, argument).As<int>();
    }
    static std::string TextAt(const std::string& path) { return Lane().Child<Platform::Text>(path).GetText(); }
    void TapOn(const std::string& path) { Tap(HomeWindow, "Root/Views/UIWorldDecoration/" + path); }
};
