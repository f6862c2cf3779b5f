#pragma once
// Base of tests that open real windows on a phone's screen.
#include "framework/Feature.h"
#include "platform/SceneTest.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocaleConfigManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/Window.h"

class WindowTest : public SceneTest {
protected:
    WindowTest() {
        Platform::Screen::SetSize(768, 1366);
        Platform::Assets::SetFolders({"assets"});
        Platform::Views::Begin();
        Game::LocaleConfigManager::Instance().LoadBakLocale();
        Game::LocaleConfigManager::Instance().InitConfigs(false);
        ui.Init();
    }
    ~WindowTest() override { Platform::Assets::SetFolders({}); }

    Platform::Node& Find(std::string_view window, std::string_view path) {
        Game::UIWindow* open = ui.GetOpenedWindowByPath(window);
        Platform::Node* node = open ? open->GetNode().Find(path) : nullptr;
        if (!node) throw std::runtime_error(Platform::Format("no {0} in {1}", path, window));
        return *node;
    }
    std::string Read(std::string_view window, std::string_view path) {
        return Find(window, path).Get<Platform::Text>()->GetText();
    }
    void Press(std::string_view window, std::string_view path) {
        Find(window, path).Get<Platform::Button>()->clicked.Raise();
    }
    // Also through the closing motion.
    static void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) Frame();
    }

    Game::UIManager& ui = Game::UIManager::Instance();
};
