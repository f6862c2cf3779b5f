#pragma once
// The Bell Fund: every coin that the player earns pulls the bell up. Prizes hang on its rope, and the player claims
// them one after another. The run opens with a preview, in which nothing counts.
#include <string_view>

#include "events/kit/model/EventModel.h"
#include "events/kit/model/Progress.h"
#include "events/kit/model/RewardTrack.h"
#include "sdk/storage/records/CoinEvents.h"
#include "tutorial/GuideTypes.h"

namespace Game::UINameConst {
inline constexpr std::string_view UICoinCompetitionMain = "Activity/CoinCompetition/UICoinCompetitionMain";
inline constexpr std::string_view UICoinCompetitionStart = "Activity/CoinCompetition/UICoinCompetitionStart";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition CoinCompetitionStart{190};
inline constexpr GuideTriggerPosition CoinCompetitionPreview{191};
inline constexpr GuideTriggerPosition CoinCompetitionPlay{192};

class CoinCompetitionModel : public EventModel<StorageCoinCompetition>, public OneActivity<CoinCompetitionModel> {
public:
    CoinCompetitionModel();

    // --- The prizes, in the order of the sheet

    const RewardTrack& Track() const { return track; }
    const RewardTrack::Step* GetCurrentReward() const;  // the first that is not claimed; null after the last
    Progress WayTo(const RewardTrack::Step& prize) const;
    Progress ToNextPrize() const;  // from the prize before it; what is over counts already
    int ShownPrize() const;        // the reward that stands for it on the board
    int GetScore() const { return Storage().totalScore; }
    static bool IsExtra(const RewardTrack::Step& prize) { return prize.id > 10; }  // it hangs apart from the others
    bool IsClaimed(int id) const;
    bool IsCanClaim() const;
    bool IsExchangeAll() const { return !track.Steps().empty() && !GetCurrentReward(); }

    // --- Playing

    void AddScore(int score);
    void Claim(
        Callback<> shown = {});  // pays the current prize if it is reached; `shown` runs when its window has closed

    // --- Windows and icons

    bool HasNews() const;  // a prize to claim, or a preview that the player has not seen

    void Open();        // the main window, or the start window until the player has started
    bool CanShowUI();   // opens it once a day in the preview, and once a day afterwards
    bool SayGoodbye();  // opens the main window once after the end, for whoever had started
    void StartActivity() { Storage().isShowStartView = true; }

    void Clear();  // for the debug options

private:
    int64_t PreviewLength() const override;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(StorageCoinCompetition& record) override;
    void NoteReached();  // what is reached is owed to the player, claimed or not

    static constexpr std::string_view Preheating = "CoinCompetitionPreheating", coolTimeKey = "CoinCOmpetition";
    RewardTrack track;
};

}
