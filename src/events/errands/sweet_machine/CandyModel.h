#pragma once
// The Sweet Machine: energy spent brings hearts, and a heart turns the handle. Three sweets fall out each time, and
// three alike fill a card, which pays. When the machine is empty it is filled again, and a new round begins.
//
// A turn takes its heart, pays full cards and ends the round in one step. The window only shows what has happened.
#include <optional>
#include <string_view>
#include <vector>

#include "events/errands/sweet_machine/CandyConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Progress.h"
#include "events/kit/score/EnergyMeter.h"
#include "sdk/storage/records/ScoreEvents.h"
#include "tutorial/GuideTypes.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupCandyMain = "Activity/Candy/UIPopupCandyMain";
inline constexpr std::string_view UIPopupCandyHelp = "Activity/Candy/UIPopupCandyHelp";
inline constexpr std::string_view UICandyOpenBox = "Activity/Candy/UICandyOpenBox";
inline constexpr std::string_view UIPopupCandyRounds = "Activity/Candy/UIPopupCandyRounds";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition CandyEntrance{3600};
inline constexpr GuideTriggerPosition CandyPlay{3601};
inline constexpr GuideTriggerPosition CandyInfo{3602};
inline constexpr GuideTriggerPosition CandyEnd{3603};

struct EnergyTap;

class CandyModel : public EventModel<StorageCandy>, public OneActivity<CandyModel> {
public:
    using Round = Config::CandyRandomGroupConfig;
    static constexpr int SweetsOfCard = Config::CandyConfigManager::SweetsOfCard;

    CandyModel();

    // --- Hearts

    void AddEnergy(const EnergyTap& tap);
    void AddScore(int hearts);  // a negative number spends them
    int GetScore() const { return Storage().curScore; }
    Progress ToNextHeart() const { return Meter().State(); }  // in energy
    bool CanTurn() const;

    // --- Turns

    struct Turn {
        std::vector<int> sweets;         // their resources, in the order in which they fall out
        ResList won;                     // by the cards that they have filled
        std::optional<PaidPrize> prize;  // the same, paid already
        bool endsRound;
    };
    std::optional<Turn> LuckyDraw();

    int GetCurrentRound() const { return Storage().roundIndex + 1; }
    const Round* GetCurrentRandomGroup() const { return RoundOf(Storage()); }

    // --- The cards of this round. A sweet is named by its resource.

    static int GetRewardId(int candyId);
    int GetTotalCardRewardId(int sweet) const { return CardOf(Storage(), sweet).prize; }
    int GetCardReward(int sweet) const { return CardOf(Storage(), sweet).left; }
    int GetCandyNum(int sweet) const;  // a card that has paid its last prize stays full

    // --- Pop-ups

    bool CanShowGuide() const;   // points out the icon
    bool CanShowPopupEachDay();  // opens the window once a day
    void OpenMainPopup() const;

    void DebugSetRound(int randomGroupId);

private:
    struct Card {
        int prize = 0, left = 0;  // how often it still pays
    };

    void OnRunBegins(StorageCandy& record) override;
    void OnScheduled() override;
    ResList Settle(StorageCandy& record) override;

    const Config::CandyConfig* Prices() const;
    EnergyMeter Meter() const;
    static std::vector<const Round*> RoundsOf(const StorageCandy& record);
    static const Round* RoundOf(const StorageCandy& record);
    static Card CardOf(const StorageCandy& record, int sweet);
    static std::vector<int> SweetsAt(const Round& round, int position);
    int PickPosition(const Round& round) const;
    static ResList TakeFullCards(StorageCandy& record);
    static bool CheckEnd(StorageCandy& record);
    static void BeginRound(StorageCandy& record);
};

}
