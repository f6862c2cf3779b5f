#include "events/ranked/RankedStart.h"

#include "events/ranked/RankedModel.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

const RankedEdition& RankedStart::Edition() const {
    return Owner<RankedModel>().Edition();
}

void RankedStart::OnOpen() {
    EventNotice::OnOpen();
    if (!Edition().isNewsOnly) return;
    Owner<RankedModel>().Storage().isShowStartView = true;  // whoever knows the news takes part
    GameBIManager::Instance().SendGameEvent(Edition().analytics.start);
}

void RankedStart::OnButton() {
    if (!Edition().isNewsOnly) GameBIManager::Instance().SendGameEvent(Edition().analytics.start);
    EventNotice::OnButton();
}

void RankedStart::OnCloseClicked() {
    Edition().isNewsOnly ? AnimCloseWindow() : EventNotice::OnCloseClicked();
}

}
