#include "game/merge/screen/MergeMainController.h"

#include "game/merge/board/MergeBoard.h"
#include "game/merge/popups/Bag.h"
#include "game/merge/screen/RewardQueueButton.h"

namespace Game {

namespace {

Ref<MergeMainController> instance;

}

MergeMainController* MergeMainController::Get() { return instance.Get(); }

void MergeMainController::PrivateAwake() {
    instance = this;
    isPlayDefaultAudio = false;
    MergeManager::Instance().Refresh(MergeBoardEnum::Main);
    board = GetItem("Root/Board")->Attach<MergeBoard>();
    board->Show();
    GetItem("Root/TaskList/RewardBtn")->Attach<RewardQueueButton>()->Bind(*board);
    BindClick("Root/BottomGroup/Bttns/BagBtn", [](Node&) { TapBag(); });
}

}
