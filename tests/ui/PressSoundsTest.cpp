#include "platform/audio/Audio.h"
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

    // Presses the control and returns what is heard in that frame.
    template <class Control>
    static std::string Heard(Control& control) {
        AudioPlayer::Instance().StopAllSounds();
        PointerEvent touch;
        control.OnClick(touch);
        Frame();
        std::string heard;
        for (const char* name : {"sfx_button_m", "sfx_ui_inferface_open", "coin"})
            if (AudioPlayer::Instance().GetSoundAudio(AudioManager::LoadAudio(AudioType::SOUND, name)))
                heard += (heard.empty() ? "" : " ") + std::string(name);
        return heard;
    }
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
        auto* button = Node::Create("button", UIRoot::Instance().mUIRoot)->Attach<Button>();
        button->clicked.Add({&UIRoot::Instance(), [button, action] { action(*button); }});
        EXPECT_EQ(Heard(*button), heard);
    }
}

TEST_F(PressSoundsTest, WhatDoesNotAnswerIsSilent) {
    auto* button = Node::Create("button", UIRoot::Instance().mUIRoot)->Attach<Button>();
    button->Rest(1);
    EXPECT_EQ(Heard(*button), "");

    auto* group = Node::Create("group", UIRoot::Instance().mUIRoot)->Attach<ToggleGroup>();
    auto* tab = Node::Create("tab", &group->GetNode())->Attach<Toggle>();
    tab->SetGroup(group);
    EXPECT_EQ(Heard(*tab), "sfx_button_m");
    EXPECT_EQ(Heard(*tab), "");  // it is chosen already
}

}
