#include "ui/hints/UIPublicTextFlyController.h"

#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIPublicTextFlyController::OnOpen() {
    if (!args.key.empty()) OnPopup(args.key);
}

void UIPublicTextFlyController::OnPopup(std::string_view key) {
    constexpr int mostMessages = 10;
    constexpr double closeDelay = 5;
    if (curCount >= mostMessages) return;
    ++curCount;
    Node& pattern = Child("Animator");
    Node* message = Node::Copy(pattern, pattern.Parent());
    message->SetActive(true);
    message->Child<Text>("TxtType").SetText(Localized(key));
    lateClose.Cancel();
    lateClose = After(this, closeDelay, [this] { CloseNow(); });
}

}
