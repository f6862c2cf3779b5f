#pragma once
// Up the Mill: a climb with four closed windows on each level. A window gives something for the basket and leads one
// level up, or the Admiral sits behind it. Then the player tries again for gems or a video, or goes home without the
// basket. Every UTC day has one free climb, and one that costs gems and has better prizes.
//
// Each rule changes the save in one step and returns what the screen shows.
#include <optional>
#include <string_view>

#include "events/kit/model/PaidPrize.h"
#include "events/minigames/tower_climb/ClimbTowerConfigManager.h"
#include "framework/Manager.h"
#include "sdk/storage/records/MiniGames.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct TableShop;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIClimbTowerMain = "ActivityLocal/ClimbTower/UIClimbTowerMain";
inline constexpr std::string_view UIPopupClimbTowerQuit = "ActivityLocal/ClimbTower/UIPopupClimbTowerQuit";
inline constexpr std::string_view UIPopupClimbTowerPay = "ActivityLocal/ClimbTower/UIPopupClimbTowerPay";
inline constexpr std::string_view UIClimbTowerMainPay = "ActivityLocal/ClimbTower/UIClimbTowerMainPay";
inline constexpr std::string_view UIPopupClimbTowerCollect = "ActivityLocal/ClimbTower/UIPopupClimbTowerCollect";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition ClimbTower{1003};
inline constexpr GuideTriggerPosition ClimbTowerClick{1004};

class ClimbTowerModel : public Manager<ClimbTowerModel> {
public:
    enum GameState { None = -1, Free = 0, Fail = 1, Finish = 2, Cout = 3 };  // of them, 0 to 2 are saved
    enum OpenState { Unknown = -1, Close = 0, Open = 1 };
    static constexpr int Windows = 4, LevelsOfStage = 3, Undrawn = -10;

    static StorageClimbTower& ClimbTower();

    // --- What is open today

    bool IsOpen() const;  // the player group has the mill, its sheets are sound, and the player's level is high enough
    bool IsCanEnter() const;
    bool IsPayEnter() const;      // only the paid climb is left
    bool IsCanPay() const;        // it can be bought now
    int GetEnterNum() const;      // climbs left
    int GetDiamondPrice() const;  // of the next paid climb
    int GetLaterPrice() const;    // of every one but the first
    int GetShopId() const;
    void InvokeUpdate();    // refills the climbs at midnight, UTC
    void RestClimbTower();  // leaves the player at the first window of the next climb

    // --- The climb

    int PlayLevel() const { return ClimbTower().payLevel; }  // the player's group
    int LevelId(bool isPay) const;
    int LastLevel(bool isPay) const;
    const Config::ClimbTowerReward* GetLevelConfig(bool isPay,
                                                   int levelId) const;  // of an unknown level, the first row
    ResData GetFinalReward(bool isPay) const;

    // What lies behind the windows of the current level. An id is Undrawn until its window has been opened.
    struct Window {
        int id = Undrawn, num = 0;
        bool isOpen = false;
    };
    Window GetRewardCache(bool isPay, int index);
    ResData FillRewardCache(int index, bool isPay, int levelId);  // draws what is not drawn yet

    bool CountEntry();  // takes today's free climb, unless one is under way
    struct Pick {
        ResData found;  // a negative id is the Admiral
        bool isTop = false;
    };
    std::optional<Pick> PickWindow(int index);  // returns nothing unless the window can be opened now
    int RebornPrice() const;                    // 0 is a video
    bool RebornForGems();                       // false if the player has not enough
    void Reborn();                              // after a video
    std::optional<PaidPrize> Claim();           // ends the climb
    void Quit();                                // ends a failed one
    const StorageResData* GatClimReward(int id) const;

    // --- The paid climb

    bool BuyWithGems();  // false if the player has not enough, or cannot buy it now
    bool IsUnderWay() const;
    void PurchaseSuccess();

    void InitImmediately() override;

private:
    void AddClimbReward(const ResData& reward);
    void CreateRewardCache(bool isPay);
    void EndClimb();
};

inline ClimbTowerModel& Tower() {
    return ClimbTowerModel::Instance();
}

}
