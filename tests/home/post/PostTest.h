#pragma once
// A logged-in player at home, with the local servers.
#include <functional>

#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "local/Services.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UINameConst.h"

class PostTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame(Network::LocalServers);
        Play("option guide-finish", "until mails = 1");
    }

    static Local::Services& Server() { return Game::LocalServers::Get(); }
    static int Gems() { return Show("gems").As<int>(); }
    static std::string TextOf(std::string_view window, std::string_view path) {
        return Find(window, path).Get<Platform::Text>()->GetText();
    }
    // Waits until a button has rested, taps it, and waits for what follows.
    void Press(std::string_view window, std::string_view path) {
        Play("run 1.1");
        Tap(window, path);
        Play("run 0.6");
    }
};
