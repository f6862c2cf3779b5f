#pragma once
#include <optional>
#include <vector>

#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardFace.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/RewardData.h"
#include "ui/windows/Window.h"

namespace Game {

struct CardRewardArgs {
    std::optional<CompletedCards> completed;  // the prize is paid
    CurrencyGroupManager::Expected expected;
    Callback<> closed;
};

// Shows the prize for a full book, or for the whole album.
class UICardRewardController : public Window<CardRewardArgs> {
public:
    void ClickUIMask() override {}

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void Collect();

    std::vector<RewardData> prizes;
};

}
