#include "decoration/world/camera/ComingSoonTipComponent.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "services/localization/LocalizeText.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void ComingSoonTipComponent::OnCreate() {
    FadeWithBubbles();
    if (Node* label = GetNode().Find("Text")) label->Require<LocalizeText>()->SetTerm("UI_world_coming_soon");
    for (Button* button : GetNode().GetInChildren<Button>())
        button->clicked.Add({this, [] { UIManager::Instance().OpenWindow(UINameConst::UIPopupMapComingSoon); }});
}

}
