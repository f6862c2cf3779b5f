#include "events/hunts/HuntWindows.h"

#include <string>

#include "events/hunts/Hunt.h"
#include "game/economy/UserData.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/FirstPresses.h"

namespace Game {

// --- Start

void HuntStart::OnOpen() {
    EventStart::OnOpen();
    Teach();
}

void HuntStart::OnTimeUp() {
    EventStart::OnTimeUp();
    Teach();
}

void HuntStart::Teach() {
    if (!Owner().IsRunning()) return;
    GuideTriggerPosition lesson = Owner<Hunt>().GetFace().startLesson;
    Node* button = &Child("Root/Button");
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(lesson, button, {.topLayers = {button}});
    guide.Trigger(lesson);
}

Callback<> HuntStart::Starter() const {
    return Unowned([hunt = &Owner<Hunt>()] {
        hunt->Start();
        hunt->OpenMainPopup();
    });
}

// --- Out of tools

const Hunt& HuntOutOfTools::GetHunt() const {
    return Owner<Hunt>();
}

void HuntOutOfTools::PrivateAwake() {
    BindClick("Root/ButtonPlay", [this] {
        AnimCloseWindow(Unowned([main = GetHunt().GetFace().main] {
            UIWindow* hunt = UIManager::Instance().GetOpenedWindowByPath(main);
            hunt ? hunt->AnimCloseWindow(EventNotice::GoToBoard) : EventNotice::GoToBoard();
        }));
    });
    BindClick("Root/ButtonBuy",
              [this] { AnimCloseWindow(Unowned([hunt = &GetHunt()] { hunt->OpenPacks(/*isOutOfTools=*/true); })); });
}

void HuntOutOfTools::OnOpen() {
    IgnoreFirstPresses(*this);
    const char* counters[] = {"Root/NumGroup/Text", "Root/NumGroup2/Text"};
    const std::vector<int>& tools = GetHunt().GetFace().tools;
    for (size_t i = 0; i < tools.size(); ++i)
        Child<Text>(counters[i]).SetText(Utils::FormatNumber(UserData::Instance().GetRes(tools[i])));
}

}
