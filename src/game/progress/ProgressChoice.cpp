#include "game/progress/ProgressChoice.h"

#include <algorithm>

#include "framework/SceneFsm.h"
#include "game/progress/LastPlay.h"
#include "game/progress/ProgressSummary.h"
#include "game/progress/ProgressWindows.h"
#include "sdk/core/EventManager.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// A new installation, on which there is nothing to lose yet. Whoever has paid has something to lose.
bool IsAtTheBeginning() {
    auto& home = SavedHome();
    return home.roomData.IsEmpty() && home.level <= 1 && SavedCommon().revenueCount == 0u;
}

void OnConflict(const ProfileConflictEvent& conflict) {
    WaitingManager::CloseWindow();
    auto& storage = StorageManager::Instance();
    ServerProfile copy = conflict.serverProfile;  // the conflict's own goes with its end
    if (IsAtTheBeginning() || ProgressSummary::Read(copy.json).GoesOnFrom(ProgressSummary::OfThisDevice()))
        storage.ResolveProfileConfict(copy, true);
    // During loading the texts are not there yet. The login that follows compares again.
    if (SceneFsm::Current() == StatusType::Loading) return;
    if (storage.IsInConflict()) UIPopupChooseProgressController::Open(copy);
}

// The player has decided against it. The device where it was played follows without asking again, unless the two have
// nothing in common: then that device has the last copy of a whole lane, perhaps somebody else's.
void OnDiscarded(const ProfileDiscardedEvent& event) {
    auto& playedAt = SavedCommon().playedAt;
    const auto discarded = ProgressSummary::Read(event.serverProfile.json).playedAt;
    if (std::ranges::none_of(discarded, [&](const auto& play) { return playedAt.ContainsKey(play.key); })) return;
    for (const auto& [device, time] : discarded) playedAt.Set(device, std::max(time, playedAt.Get(device)));
}

}

void AddProgressChoice(Feature& feature) {
    ProgressArgs sample;
    sample.serverProfile.json = R"({"StorageCommon": {"updatedAt": 1750075200000}, "StorageHome": {"level": 128}})";
    feature.Window<UIPopupChooseProgressController>(UINameConst::UIPopupChooseProgress, sample);
    feature.Window<UIPopupConfirmProgressController>(UINameConst::UIPopupConfirmProgress, sample);
    feature.OnInit([] { LastPlay::Instance(); });
    EventManager::Subscribe<ProfileConflictEvent>(&OnConflict);
    EventManager::Subscribe<ProfileDiscardedEvent>(&OnDiscarded);
}

}
