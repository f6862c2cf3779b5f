#pragma once
// Base of tests that show rewards in real windows, below a real currency bar.
#include "game/economy/Economy.h"
#include "game/economy/EconomyTest.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "game/widgets/PriceButton.h"
#include "liveops/entries/EntryPile.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocaleConfigManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

class RewardsTest : public EconomyTest {
protected:
    using Node = Platform::Node;
    using Text = Platform::Text;
    using Button = Platform::Button;
    RewardsTest() {
        Platform::Screen::SetSize(768, 1366);
        Platform::Views::Begin();
        Game::LocaleConfigManager::Instance().LoadBakLocale();
        Game::LocaleConfigManager::Instance().InitConfigs(false);
        Game::UIManager::Instance().Init();
        Platform::RegisterComponents<Game::PriceButton, Game::EntryPile>();
        Game::AddEconomy(Game::Feature::Create("Economy"));
        Game::CurrencyGroupManager::Instance().Show();
        Run(0.1);
    }
    static void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) Frame();
    }
    static std::string Coins() {
        return Bar().Find("Root/ResourcesGroup/CurrencyBarGroup0/Text")->Get<Text>()->GetText();
    }
    static Node& Bar() { return Game::CurrencyGroupManager::Instance().Bar()->GetNode(); }
    static Node* PopUp() {
        auto* window = Game::UIManager::Instance().GetOpenedWindowByPath(Game::UINameConst::UIPopupReward);
        return window ? &window->GetNode() : nullptr;
    }
    // Waits until the rewards can be collected, and collects them.
    static void Collect() {
        Run(1.2);
        ASSERT_TRUE(PopUp());
        Node* button = PopUp()->Find("Root/getRward");
        ASSERT_TRUE(button->IsActive());
        button->Get<Button>()->clicked.Raise();
        Run(2.3);
    }
};
