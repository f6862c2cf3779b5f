#pragma once
#include "game/economy/ResData.h"
#include "services/analytics/ItemChangeReasonArgs.h"
#include "ui/windows/Window.h"

namespace Game {

enum class ChestType : int { Level, Stage };

struct ChestArgs {
    ResList rewards;
    ChestType type = ChestType::Level;
    Callback<> claimed;  // runs when the window has closed
};

// Opens a level or stage chest and shows up to six of its rewards.
class UIGameGetRewardController : public Window<ChestArgs> {
public:
    static UIGameGetRewardController* Show(const ResList& rewards, ChestType type, Callback<> callback);
    // Grants the whole list before the chest opens.
    static UIGameGetRewardController* ShowAndUpdateUserData(const ResList& rewards, ChestType type,
                                                            const ItemChangeReasonArgs& bi, Callback<> callback);

    void PrivateAwake() override;
    void ClickUIMask() override {}

private:
    void OnOpen() override;
    Routine OpenChest(size_t count);
    void Claim();

    RoutineHandle opening;
};

}
