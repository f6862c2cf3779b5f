#include "events/hunts/Hunt.h"

#include "events/kit/views/EventIcon.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/scene/Node.h"
#include "services/settings/SettingManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

int Hunt::CountTools() const {
    int count = 0;
    for (int tool : face.tools) count += UserData::Instance().GetRes(tool);
    return count;
}

void Hunt::OpenMainPopup() const {
    UIManager::Instance().OpenHomeWindow(HasStarted() ? face.main : face.start);
}

void Hunt::OpenPacks(bool /*isOutOfTools*/) const {
    UIManager::Instance().OpenHomeWindow(face.packs);
}

void Hunt::FlyTool() const {
    constexpr IconFlight flight{
        .delay = 0.5f, .time = 0.5f, .showEffect = true, .srcScale = 1.6f, .destScale = 0.7f, .showBgEffect = true};
    std::string_view key = EventIcon::KeyInSight(face.boardIcon, face.homeIcon);
    Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(key);
    if (!icon || !icon->IsActive()) return;
    auto land = [icon = Ref<Node>(icon)] {
        if (!icon) return;
        FlyObjectManager::Instance().PlayArrival(icon.Get());
        ShakeManager::ShakeLight();
    };
    FlyObjectManager& flights = FlyObjectManager::Instance();
    flights.FlyObject(face.tools.front(), {}, *icon, flight, {&flights, land});
}

}
