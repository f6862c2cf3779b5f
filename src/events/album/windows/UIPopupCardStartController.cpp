#include "events/album/windows/UIPopupCardStartController.h"

#include "events/album/model/CardCollectionModel.h"
#include "platform/scene/Node.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void UIPopupCardStartController::OnOpen() {
    EventNotice::OnOpen();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.isFinished(CardLobbyGuideEntrance)) return;
    Node* button = &Child("Root/Button");
    guide.RegisterTarget(CardLobbyGuideEntrance, button, {.topLayers = {button}});
    // It comes with the pack, and so waits for no other event's lesson.
    if (guide.Trigger(guide.findMatchConfig(CardLobbyGuideEntrance)))
        CardCollectionModel::AddCardPackage(Config::CardCollectionCardPackage::Tutorial, 1, "Guide");
}

void UIPopupCardStartController::OnButton() {
    AnimCloseWindow(GoToBoard);
}

}
