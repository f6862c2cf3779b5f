#include "events/ranked/RankedStart.h"

#include "events/ranked/RankedModel.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void RankedStart::OnButton() {
    GameBIManager::Instance().SendGameEvent(Owner<RankedModel>().Edition().analytics.start);
    EventNotice::OnButton();
}

}
