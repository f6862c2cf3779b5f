#include "ui/windows/TranslateLabels.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void TranslateLabels(Node& view) {
    for (Text* text : view.GetInChildren<Text>()) {
        if (dynamic_cast<RichText*>(text)) continue;
        std::string result;
        if (LocalizationManager::Instance().TryGetLocalizedString(text->GetText(), result)) text->SetText(result);
    }
}

}
