#include "program/SystemNotices.h"

#include <gtest/gtest.h>
#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "TestFolder.h"

using Platform::SystemNotices;

namespace {

// The desktop's program is a script here.
class SystemNoticesTest : public testing::Test {
protected:
    SystemNoticesTest() { setenv("PATH", folder.path.c_str(), 1); }
    ~SystemNoticesTest() override { setenv("PATH", path.c_str(), 1); }

    void Show(const std::string& text, const std::string& script) {
        folder.Write("notify-send", "#!/bin/sh\n" + script);
        std::filesystem::permissions(folder.path / "notify-send", std::filesystem::perms::owner_all);
        notices.Show("Quiet Orchard Lane", text);
        siginfo_t ended;
        waitid(P_ALL, 0, &ended, WEXITED | WNOWAIT);
    }

    const std::string path = std::getenv("PATH");
    TestFolder folder;
    SystemNotices notices;
};

TEST_F(SystemNoticesTest, WhatTheDesktopCannotShowIsKeptOnce) {
    notices.Show("Quiet Orchard Lane", "honey");
    for (const char* text : {"energy", "honey"}) {
        Show(text, "exit 1");
        notices.Clear();
    }
    EXPECT_EQ(notices.TakeUnseen(), (std::vector<std::string>{"energy", "honey"}));
    EXPECT_TRUE(notices.TakeUnseen().empty());
}

TEST_F(SystemNoticesTest, AClickIsHeardOnce) {
    Show("honey", "exit 0");
    EXPECT_FALSE(notices.TakeClick());
    notices.Clear();
    Show("energy", "echo default");
    EXPECT_TRUE(notices.TakeClick());
    EXPECT_FALSE(notices.TakeClick());
    EXPECT_TRUE(notices.TakeUnseen().empty());
}

}
