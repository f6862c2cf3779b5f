#include "home/post/UIPopupNewEventController.h"

#include "game/post/NewEventModel.h"
#include "platform/draw/PictureFile.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "ui/dialogs/AppStore.h"

namespace Game {

void UIPopupNewEventController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonUpdate", [this] {
        Global::OpenAppStore();
        AnimCloseWindow();
    });
    const NewEventModel& model = NewEventModel::Instance();
    if (model.webImage) Child<Image>("Root/MiddleGroup/Mask/Icon").SetSprite(WholeSprite(model.webImage));
    Child<Text>("Root/MiddleGroup/TextGroup/Text1").SetText(model.GetCustomizeMsg());
}

void UIPopupNewEventController::OnCloseWindow(bool) {
    *NewEventModel::Instance().LastPopWindowTime = APIManager::Now();
}

}
