#pragma once
// A Year in the Lane: the run that puts an album into use. The album itself outlasts it. Its cards, stars, wild cards
// and closed packs go on into the next run.
#include <optional>
#include <string>

#include "events/album/model/CardStates.h"
#include "events/kit/model/EventModel.h"
#include "sdk/storage/records/Cards.h"

namespace Game {

class CardCollectionActivityModel : public EventModel<StorageCardCollectionActivity>,
                                    public OneActivity<CardCollectionActivityModel> {
public:
    CardCollectionActivityModel();

    // The run counts as closed while the pictures of its album are not on the device.
    bool IsOpened(bool hasLog = false) const override;
    std::optional<CardCollectionCardThemeState> GetThemeOnOpened() const;  // nothing unless the album is in use

    // Returns the album that takes packs: that of the run that is on, also while its pictures are still on their way.
    // After a start that is the one of the saved run, until the schedule has come: a payment may be delivered before.
    // Without a network no end is certain, and the packs wait for the next run.
    std::optional<CardCollectionCardThemeState> GetThemeForPacks() const;

    bool CanShowStart();  // announces the album once in a run

    void DebugReset();  // forgets the whole album and begins the run anew

private:
    std::string RecordKey(std::string_view runId) const override { return std::string(runId); }
    void OnRunBegins(StorageCardCollectionActivity& record) override;
    void OnSheets() override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(StorageCardCollectionActivity& record) override;
    bool IsStillNeeded(const StorageCardCollectionActivity&) const override { return true; }  // they tell of past runs

    void TrimOtherThemes();
    void FetchArt();

    bool isFetching = false;
};

}
