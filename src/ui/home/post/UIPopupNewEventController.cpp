#include "ui/home/post/UIPopupNewEventController.h"

#include "common/time/Calendar.h"
#include "game/post/NewEventModel.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/dialogs/AppStore.h"

namespace Game {

namespace {

SpritePtr WholePicture(const TexturePtr& texture) {
    Vec2 size{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    return std::make_shared<Sprite>(Sprite{texture->Name(), texture, {0, 0, size.x, size.y}, size, {0, 0}});
}

}

void UIPopupNewEventController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonUpdate", [this] {
        Global::OpenAppStore();
        AnimCloseWindow();
    });
    const NewEventModel& model = NewEventModel::Instance();
    if (model.webImage) Child<Image>("Root/MiddleGroup/Mask/Icon").SetSprite(WholePicture(model.webImage));
    Child<Text>("Root/MiddleGroup/TextGroup/Text1").SetText(model.GetCustomizeMsg());
}

void UIPopupNewEventController::OnCloseWindow(bool) {
    NewEventModel::Instance().LastPopWindowTime = CommonUtils::GetTimeStamp();
}

}
