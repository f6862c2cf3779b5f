#pragma once
#include <map>
#include <string>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "game/economy/ResData.h"
#include "platform/data/JsonValue.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

// Reckons what play and events have brought since the program began, by the reasons that analytics get. Worth is in
// energy, as docs/events.md counts it.
class Ledger : public Manager<Ledger> {
public:
    static double WorthOf(const ResData& reward);

    JsonValue Worth() const;   // by reason; what was spent counts as "spent: REASON"
    JsonValue Gained() const;  // how many of each resource

    void InitImmediately() override;

private:
    void NoteResource(int id, int64_t amount, int64_t current, const ItemChangeReasonArgs& reason);
    void NoteItem(const GameBIManager::MergeEventArgs& event);

    std::map<std::string, double> worth;
    std::map<int, int64_t> gained;
};

}
