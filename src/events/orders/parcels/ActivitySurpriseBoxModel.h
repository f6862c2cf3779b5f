#pragma once
// Stray Parcels: a parcel walks in once in a run. The player has a day to open it. Whatever is left of it at the end
// leaves the board.
#include <string>

#include "events/kit/model/EventModel.h"
#include "events/orders/parcels/SurpriseBoxKind.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Game {

class ActivitySurpriseBoxModel : public EventModel<StorageSurpriseBox>,
                                 public OneActivity<ActivitySurpriseBoxModel>,
                                 public SurpriseBoxKind {
public:
    ActivitySurpriseBoxModel();

    bool CanShowJoinView();  // hands the parcel out once in a run, and shows it
    void HandOut();          // puts it into the reward queue
    bool IsHandedOut() const { return Storage().isPopupActivity; }
    int OpenMinutes() const;  // that an open parcel lasts
    void SetJoinBagEndTime(int64_t minutes);
    void SetJoinEndTime(int64_t minutes) { StartDeadline(minutes); }

    bool CanJoin() const override { return IsRunning() && !Storage().isJoinActivity; }
    bool JoinActivity() override;
    bool IsJoin() const override { return Storage().isJoinActivity && IsRunning(); }
    int64_t JoinEndTime() const override { return EventModel::Deadline(); }

    int GetItemBoxId(SlotType slot) const override;
    std::optional<Config::TableItemBox> FindBox(int id) const override;
    std::string SpriteOfBox(int id) const override;

private:
    int64_t Deadline() const override;
    void FollowSheets() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(StorageSurpriseBox& record) override;
    void AddToQueue();
};

}
