#include "platform/audio/Audio.h"
#include "platform/input/Input.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Toggle.h"
#include "services/audio/AudioManager.h"
#include "services/audio/AudioPlayer.h"
#include "ui/WindowTest.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIRoot.h"

using namespace Game;

namespace {

class PressSoundsTest : public WindowTest {
protected:
    PressSoundsTest() {
        Audio::Begin(false);
        AddDialogs(Feature::Create("Dialogs"));
    }

    // Returns what is heard in the frame of the act.
    static std::string Heard(const std::function<void()>& act) {
        AudioPlayer::Instance().StopAllSounds();
        act();
        Frame();
        std::string heard;
        for (const char* name : {"sfx_button_m", "sfx_ui_inferface_open", "coin"})
            if (AudioPlayer::Instance().GetSoundAudio(AudioManager::LoadAudio(AudioType::SOUND, name)))
                heard += (heard.empty() ? "" : " ") + std::string(name);
        return heard;
    }
    static std::string Heard(ClickReceiver& control) {
        return Heard([&] {
            PointerEvent touch;
            control.OnClick(touch);
        });
    }
    static Button* AddButton() { return Node::Create("button", UIRoot::Instance().mUIRoot)->Attach<Button>(); }
};

TEST_F(PressSoundsTest, APressIsHeardByWhatItDoesOrElseByAClick) {
    const struct {
        const char* heard;
        Callback<Button&> action;
    } cases[] = {
        {"sfx_button_m", {}},
        {"sfx_button_m", [](Button& button) { button.GetNode().Destroy(); }},
        {"coin", [](Button&) { AudioManager::PlaySound("coin"); }},
        {"sfx_button_m sfx_ui_inferface_open", [](Button&) { CommonUtils::OpenCommonConfirmWindow({}); }},
        {"", [](Button&) { AudioPlayer::Instance().SetSoundClose(true); }},
    };
    for (const auto& [heard, action] : cases) {
        // Made after its window, as the rows of lists are.
        Button* button = AddButton();
        button->clicked.Add({&UIRoot::Instance(), [button, action] { action(*button); }});
        EXPECT_EQ(Heard(*button), heard);
    }
}

TEST_F(PressSoundsTest, WhatElseSoundsInThatFrameTakesNoClickAway) {
    After(nullptr, 0, [] { AudioManager::PlaySound("coin"); });
    EXPECT_EQ(Heard(*AddButton()), "sfx_button_m coin");
}

TEST_F(PressSoundsTest, ABackdropIsHeardOnlyIfItDoesSomething) {
    Button* backdrop = AddButton();
    backdrop->showsPress = false;
    EXPECT_EQ(Heard(*backdrop), "");
    backdrop->clicked.Add({backdrop, [backdrop] { backdrop->GetNode().SetActive(false); }});
    EXPECT_EQ(Heard(*backdrop), "sfx_button_m");
}

TEST_F(PressSoundsTest, TheBackKeyIsHeardOnlyIfItDoesSomething) {
    EXPECT_EQ(Heard(&Input::FeedBack), "");
    for (bool isLocked : {true, false}) {
        CommonUtils::OpenCommonConfirmWindow({.IsLockSystemBack = isLocked});
        Run(1);
        EXPECT_EQ(Heard(&Input::FeedBack), isLocked ? "" : "sfx_button_m");
    }
    Run(1);
    CommonUtils::OpenCommonConfirmWindow({});
    Run(1);
    EXPECT_EQ(Heard([this] { ui.Back(); }), "");  // the game leaves the window, not the player
}

TEST_F(PressSoundsTest, WhatDoesNotAnswerIsSilent) {
    Button* button = AddButton();
    button->Rest(1);
    EXPECT_EQ(Heard(*button), "");

    auto* group = Node::Create("group", UIRoot::Instance().mUIRoot)->Attach<ToggleGroup>();
    auto* tab = Node::Create("tab", &group->GetNode())->Attach<Toggle>();
    tab->SetGroup(group);
    EXPECT_EQ(Heard(*tab), "sfx_button_m");
    EXPECT_EQ(Heard(*tab), "");  // it is chosen already
    EXPECT_EQ(Heard([tab] { tab->SetOn(false); }), "");
}

}
