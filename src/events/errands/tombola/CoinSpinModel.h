#pragma once
// The Tombola: coins earned bring spins, and each spin wins one field of the wheel, never the same twice. A wheel whose
// fields are all won gives a box and makes room for the next. After the third wheel the event is over for the player.
// The run opens with a preview, in which no coins count.
//
// A spin is paid in one step. The window only shows what has happened.
#include <optional>
#include <string_view>
#include <vector>

#include "events/errands/tombola/CoinSpinConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/Progress.h"
#include "sdk/storage/records/ScoreEvents.h"
#include "tutorial/GuideTypes.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupCoinSpinStart = "Activity/CoinSpin/UIPopupCoinSpinStart";
inline constexpr std::string_view UICoinSpinMain = "Activity/CoinSpin/UICoinSpinMain";
inline constexpr std::string_view UICoinSpinOpenBox = "Activity/CoinSpin/UICoinSpinOpenBox";
inline constexpr std::string_view UICoinSpintHelp = "Activity/CoinSpin/UICoinSpintHelp";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition CoinSpinEntrance{3800};
inline constexpr GuideTriggerPosition CoinSpinPlay{3801};
inline constexpr GuideTriggerPosition CoinSpinProgress{3802};
inline constexpr GuideTriggerPosition CoinSpinIntroduce{3803};

class CoinSpinModel : public EventModel<StorageCoinSpin>, public OneActivity<CoinSpinModel> {
public:
    using Stage = Config::CoinSpinStage;
    static constexpr int Wheels = Config::CoinSpinConfigManager::Wheels;
    static constexpr std::string_view GoodbyeWindow = "Activity/CoinSpin/UIPopupCoinSpinEnd";

    CoinSpinModel();

    bool IsEnd() const { return Storage().isGetAllReward; }
    bool IsPlaying() const { return IsRunning() && !IsEnd(); }

    // --- Spins

    void AddCoin(int count);
    int GetCoinSpinNum() const { return Storage().coinSpinNum; }  // how many the player has
    Progress ToNextSpin() const { return {Storage().currentCoinNum, GetConsumePrice()}; }

    // --- Wheels, from 1

    int CurrentWheel() const { return Storage().currentIndex + 1; }  // beyond the last one when all are won
    const Stage* GetCoinSpinStage(int wheel) const;                  // null if the sheet lacks it
    static ResList PrizeOf(const Stage& stage, int field);
    static ResList BoxOf(const Stage& stage);
    bool IsWon(int wheel, int field) const;
    std::vector<int> FieldsLeft(int wheel) const;
    // With a spin for each field that is left, one press wins them all.
    bool CanGetAllRewards() const;

    struct WonField {
        int field;
        PaidPrize prize;
    };
    struct Spin {
        int wheel;
        bool isForAll;  // the wheel does not turn
        std::vector<WonField> fields;
        ResList box;  // of a wheel that is done, and paid too
    };
    std::optional<Spin> UseCoinSpin();

    // --- Windows

    bool TryOpenMain() const;    // during the preview, the start window
    bool CanShowGuide() const;   // points out the icon
    bool CanShowPopupEachDay();  // opens the window once a day
    bool SayGoodbye();           // opens the last window, once, for whoever has turned a wheel

private:
    int64_t PreviewLength() const override;
    void OnRunBegins(StorageCoinSpin& record) override;
    void OnScheduled() override;
    ResList Settle(StorageCoinSpin& record) override;
    static ResList TakeFullWheels(StorageCoinSpin& record);
    int GetConsumePrice() const;  // of the next spin, in coins; 0 if there is none
    int DrawField(const Stage& stage) const;
    void PayFor(const std::vector<int>& fields);  // of the current wheel
};

}
