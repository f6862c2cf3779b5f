#pragma once
// Wedding Rush: a chain of small orders in a slot of its own, in five courses. The last order of a course brings its
// prize, and the very last one pays another. The player joins by entering the board and has half a day from then on.
// CreatorCreazeOrder moves the chain on and pays.
#include <string>
#include <vector>

#include "events/orders/TimedOrderModel.h"
#include "events/orders/wedding/CrazeOrderConfigManager.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UICrazeOrderMain = "Activity/CrazeOrder/UICrazeOrderMain";
}

namespace Game {

class CrazeOrderModel : public TimedOrderModel<StorageCrazeOrder>, public OneActivity<CrazeOrderModel> {
public:
    using Order = Config::CrazeOrderConfig;
    using Stage = Config::CrazeStageConfig;

    CrazeOrderModel();

    StorageCrazeOrder& CrazeOrder() const { return Storage(); }
    int CompleteNum() const { return Storage().completeNum; }
    int AnimStage() const { return Storage().animStage; }
    // Every order is served. Their number does not tell: new sheets may ask for fewer while the last one is still open.
    bool IsComplete() const { return IsJoin() && Storage().joinEndTime == 0; }

    // --- The chain

    static const Config::Table<Stage>& Stages();
    const Stage* GetStageConfig() const;                        // null after the last one
    std::vector<const Order*> GetOrderConfig(int level) const;  // the rows of that band
    int AdaptOrderLevel(int level) const;                       // the band for that level, else the last; 0 without any
    // What a course and the whole wedding pay now: the stargazers' week turns the coins of orders into stars.
    static ResList PrizeOf(const Stage& course);
    ResList FinalRewards() const;

    // These are 0 or empty unless the event runs and the player has joined.
    std::string GetOrderProgress() const;  // within the course: "2/3"
    float GetProgress() const;

    // --- Playing

    // Makes the first order and starts the countdown. If no order can be made, the player may still join later.
    bool TryJoin();
    bool CanShowJoin();  // joins and opens the window

private:
    struct Course {
        int served = 0, all = 0;
    };
    void OnRunBegins(StorageCrazeOrder& record) override { record.userGroup = PlayerGroup(); }
    void FollowSheets() override;
    int UserGroup() const { return Storage().userGroup > 0 ? Storage().userGroup.Get() : PlayerGroup(); }
    const Config::CrazeOrderSetting* Setting() const;
    Course CurrentCourse() const;
};

}
