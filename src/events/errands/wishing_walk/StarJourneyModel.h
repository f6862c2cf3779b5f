#pragma once
// The Wishing Walk: some customers' orders carry stars. Served, they lead to the next gate, behind which lie things
// that the open orders still lack. The last stage repeats for as long as the walk goes on.
//
// StarOrders.cpp chooses the orders that carry stars, StarShop.cpp serves one at once for gems, and StagePrize.cpp
// draws what lies behind a gate.
#include <string>
#include <vector>

#include "events/errands/wishing_walk/StarJourneyConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/Progress.h"
#include "game/orders/model/ServedOrder.h"
#include "sdk/storage/records/Journeys.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupStarJourney = "Activity/StarJourney/UIPopupStarJourney";
inline constexpr std::string_view UIPopupStarJourneyAward = "Activity/StarJourney/UIPopupStarJourneyAward";
}

namespace Game {

class StarJourneyModel : public EventModel<StorageStarJourney>, public OneActivity<StarJourneyModel> {
public:
    using Stage = Config::StarJourneyStage;
    using TaskLimit = Config::StarJourneyTaskLimit;

    enum StarJourneyTaskType { DifficultTask, MiddleDifficultTask, OtherTask, All };  // the orders of a draw

    StarJourneyModel();

    StorageStarJourney& StarJourney() const { return Storage(); }
    bool IsCanShowActivity() const;  // it runs, and the player's segment has it

    // --- Stages

    int GetStarNum() const { return Storage().starNum; }
    int GetCurrentState() const { return Storage().stage + 1; }
    const Stage* GetCurrentJourneyState() const { return &StageOf(Storage()); }
    int GetNeedTotalStar() const { return NeedOf(Storage()); }
    Progress GetCurrentProgress() const { return {GetStarNum(), GetNeedTotalStar()}; }
    bool CanShowGetReward() const { return Storage().isGetEndReward; }  // the stage is complete
    void AddStar(int num);                                              // fewer than 0 takes some away
    bool UseStar(Vec3 from);  // collects the stage; its prize flies from that place in the world

    // --- Orders that carry stars

    int StarsOf(const StorageOrderItem& order) const;    // 0 without any
    int GenerateStarNum(const StorageOrderItem& order);  // gives it stars if it is its turn
    bool IsInCurrentTask() const;                        // one of the open orders carries stars
    std::vector<int> GetNeedShowOrderType() const;       // types of which more orders may carry stars
    void ResetOrderTime();                               // sees to it that an open order carries stars
    void NoteNewOrders();

    // --- The shop that serves one of them at once

    struct Price {
        int gems = 0, percent = 100;
        std::vector<int> missing;  // an entry for each item
    };
    Price GetGemBuyPrice(const StorageOrderItem& order) const;
    void TryRefreshDiscount();
    int GetDiscountShowCount(int starNum) const;
    void OrderComplete(const std::string& orderId, bool isDiscountBuy);
    bool Buy(const OrderPtr& order);  // returns false, and charges nothing, if the order cannot be served now

    // --- Windows

    static void OpenStarJourneyPanel();
    bool CanShowJoin();  // opens it once in a run

    void BringOldSheets();  // older versions kept the run's sheets in the record

private:
    void OnRunBegins(StorageStarJourney& record) override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(StorageStarJourney& record) override;
    void ShowSettled(const ResList& rewards) override;

    static const Stage& StageOf(const StorageStarJourney& record);
    static int NeedOf(const StorageStarJourney& record);
    static void NoteStars(StorageStarJourney& record);
    static void DrawPrize(StorageStarJourney& record);
    std::vector<int> TakeStage(StorageStarJourney& record);
    static std::vector<int> RandomCreateMergeItem(const Stage& stage);
    static void CreateReward(const Stage& stage, int rewardNum, StarJourneyTaskType taskType, std::vector<int>& items);
    static bool IsOfUse(int item);  // on the way to something that an open order asks for

    int QuotaOf(const TaskLimit& row) const;
    int UsedOf(int type) const { return Storage().taskCompletedNumDic.Get(type); }
    void SetUsed(int type, int change);
    bool CanAddStar(int addNewNum, const StorageOrderItem& order) const;
    void SetCustomRecordTask(int customStar);
    void SetTypeRecordTask(int type);
    void GiveStars(const StorageOrderItem& order, int stars);
    void OfferStars();
    void CheckTask();
    void TryComplementTask(const std::vector<const TaskLimit*>& rows, int needAddStarNum);
    void CheckTotalStarNum();

    int customAddStarNum = 0;  // on the next order that is given stars; 0: as many as its row says
    bool isSteering = false;
};

}
