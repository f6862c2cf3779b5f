#include "ui/widgets/EventScene.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

std::optional<EventScene> EventScene::Below(const UIWindow& above) {
    const UIWindow* front = nullptr;
    for (const UIWindow* window : UIManager::Instance().ShownWindows())
        if (window != &above && window->uiWindowLayer <= UIWindowLayer::Tips) front = window;
    // The parts of an <EventWindow>, by their names there.
    const Node* frame = front ? front->GetNode().FindDeep("EventFrame") : nullptr;
    const Image* ground = frame ? frame->Parent()->Get<Image>() : nullptr;
    const Node* picture = ground ? frame->Parent()->FindDeep("Scene") : nullptr;
    if (!picture) return std::nullopt;
    const auto& title = frame->Child<Text>("Title");
    const Node* host = front->GetNode().FindDeep("Host");
    const Node* face = host ? host->Find("Portrait/Head") : nullptr;
    return EventScene{.picture = picture->Child<Image>("").GetSprite(),
                      .host = face ? face->Child<Image>("").GetSprite() : nullptr,
                      .ground = ground->GetColor(),
                      .accent = {frame->Child<Image>("Ribbon").GetColor(), title.Style().outline},
                      .title = title.GetText()};
}

}
