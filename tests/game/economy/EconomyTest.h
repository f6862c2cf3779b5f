#pragma once
// Base of tests of what the player owns: a save of their own, the shipped tables, and the analytics' view of changes.
#include "game/economy/EnergyModel.h"
#include "game/economy/UserData.h"
#include "game/merge/MergeTest.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

class EconomyTest : public MergeTest {
protected:
    using UserData = Game::UserData;
    EconomyTest() { Report(); }

    static UserData& Data() { return UserData::Instance(); }
    void Report() {
        Game::GameBIManager::Instance().itemChangeSent.Add(
            Platform::Unowned([this](int id, int64_t amount, int64_t current, const Game::ItemChangeReasonArgs&) {
                changes.push_back({id, amount, current});
            }));
    }

    struct Change {
        int id;
        int64_t amount, current;
        bool operator==(const Change&) const = default;
    };
    std::vector<Change> changes;
    const Game::ItemChangeReasonArgs why = Protocol::ITEM_CHANGE_REASON_DEBUG;
};
