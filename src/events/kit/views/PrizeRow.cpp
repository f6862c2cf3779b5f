#include "events/kit/views/PrizeRow.h"

#include <utility>

#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"

namespace Game {

void PrizeRow::Show(const ResList& rewards, PrizeState state, Callback<> collect) {
    if (Node* row = GetNode().Find("Rewards")) row->Require<RewardRow>()->Show(rewards);
    for (auto [name, shownIn] : {std::pair{"Locked", PrizeState::Locked}, std::pair{"Due", PrizeState::Due},
                                 std::pair{"Taken", PrizeState::Taken}})
        if (Node* part = GetNode().Find(name)) part->SetActive(state == shownIn);

    Node* due = GetNode().Find("Due");
    auto* button = due ? due->Get<Button>() : nullptr;
    if (!button) return;
    button->clicked.RemoveAll();  // the row may have shown another prize
    button->clicked.Add(std::move(collect));
}

}
