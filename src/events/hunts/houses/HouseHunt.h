#pragma once
// A hunt through houses. In each house a key lies behind one of its places, and some others hide a prize. Energy brings
// the tools, and each opens one place. The key pays the house's prize and leads to the next house. After the last one
// the event is over for the player.
//
// These are the rules. The Lost Key and The Hen House are two settings of them; see HouseHunts.h.
#include <iterator>
#include <optional>
#include <string_view>
#include <vector>

#include "events/hunts/Hunt.h"
#include "events/hunts/houses/HouseSheets.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Progress.h"
#include "events/kit/packs/EventPacks.h"
#include "events/kit/score/EnergyMeter.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/BoardTreasure.h"
#include "services/audio/SoundId.h"

namespace Game {

struct EnergyTap;

struct HouseHuntEdition {
    Hunt::Face face;
    std::string_view outOfTools, help, goodbye;  // windows
    std::string_view folder;                     // of its views; those of the houses are numbered from 1
    const ComponentType& (*houseClass)();
    SoundId openSound;
    std::optional<SoundId> searchSound;
    GuideTriggerPosition searchLesson, descLesson;  // the second explains the first find
    bool teachesAtHelp;  // it points at the help button, otherwise at the place that was searched
    eProductType product;
    EnergyMeter::Surplus surplus;
    bool countsAsTask;  // a finished house counts for the events that set tasks
    std::string_view coolTimeKey, previewCoolTimeKey;
    struct {
        Protocol::GameEventType gained, used, finished;
        Protocol::ItemChangeReason prize, lastPrize;
    } analytics;
};

// What one search has found. All of it is the player's already.
struct HouseFind {
    int place = 0;
    ResData prize = {};                        // without a count if there was none
    std::optional<PaidPrize> prizes = {};      // that one, or those of a finished house
    std::optional<PaidPrize> lastPrizes = {};  // of the whole hunt
    bool hasKey = false;
};

class HouseHunt : public Hunt, public EventPacks {
public:
    const HouseHuntEdition& Edition() const { return edition; }

    // --- The houses, from 0

    bool IsFinished() const { return State().isFinish; }
    bool CanPlay() const override { return AsEvent().IsRunning() && !IsFinished(); }
    bool HasSearched() const override { return HousesDone() > 0 || !Searched().IsEmpty(); }
    static constexpr int MostHouses = 8;  // that have a view
    std::vector<const HouseLevel*> Houses() const { return Sheets().LevelsOf(Group()); }
    int HousesDone() const { return State().level; }
    const HouseLevel* CurrentHouse() const;  // the last one when all are done
    ResList LastPrizes() const;

    // --- Tools

    int GetTools() const { return State().hammer; }
    int GetAllTools() const { return State().hammer + State().spareHammer; }  // also those for the next run
    void AddTools(int count);
    void TryProduct(const EnergyTap& tap);
    Progress ToNextTools() const { return Meter().State(); }  // in energy

    // --- Searching

    const StorageList<int>& Searched() const { return State().breakItems; }  // places of the house in play
    bool IsBreak(int place) const { return Searched().Contains(place); }
    // Spends a tool. Returns nothing, and changes nothing, if the place is open already or no tool is left.
    std::optional<HouseFind> BreakItem(int place);

    // --- Windows and packs

    bool HasStarted() const override { return State().isStart; }
    void Start() override { State().isStart = true; }
    bool CanShowUI();
    bool SayGoodbye();  // opens the last window, once, for whoever has searched a place
    std::vector<Deal> Packs() const override;
    void ForgetPopUps() const;

protected:
    HouseHunt(TimedEvent& event, HouseHuntEdition edition);

    virtual StorageTreasureHunt& State() const = 0;
    virtual const HouseSheets& Sheets() const = 0;
    virtual int Group() const { return 0; }
    virtual void OnFinished() {}  // the last house is done

    int64_t LengthOfPreview() const;
    void TakeSpareTools();
    void FollowHouses();

private:
    EnergyMeter Meter() const;
    bool IsAllSearched(const HouseLevel& house) const;
    bool AreAllHousesDone() const { return HousesDone() >= std::ssize(Houses()); }
    bool FindsKey(const HouseLevel& house) const;
    void FinishHouse(const HouseLevel& house, HouseFind& find);
    PaidPrize PayLastPrizes();
    void DrawPrize(const HouseLevel& house, HouseFind& find);
    void GrantPack(const Deal& deal) override;

    const HouseHuntEdition edition;
};

}
