#pragma once
#include <vector>

#include "events/errands/sweet_machine/CandyModel.h"
#include "events/kit/views/EventWindow.h"
#include "platform/time/Routine.h"

namespace Game {

class UICandyRewardItem;

// The machine and its four cards.
class UIPopupCandyMainController : public EventWindow<> {
public:
    using EventWindow::IsBusy;

private:
    void PrivateAwake() override;
    void OnOpen() override;

    void OnTurn();
    Routine ShowTurn(CandyModel::Turn turn);
    std::vector<Ref<Node>> PlacesOf(const std::vector<int>& sweets) const;
    void ShowHearts();
    void ShowRound();
    void Teach();

    CandyModel& Model() const { return Owner<CandyModel>(); }
    std::vector<UICandyRewardItem*> cards;
};

}
