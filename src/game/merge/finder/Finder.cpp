#include "game/merge/finder/Finder.h"

#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/screen/MergeMainController.h"
#include "platform/App.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

// The pointing hand. It opens without a sound.
class MergeResourceController : public Window<> {
public:
    void PrivateAwake() override { isPlayDefaultAudio = false; }
};

// Takes the hand away when the merge screen is left.
class HandRemover : public Component {
public:
    void OnHide() override {
        if (!App::IsQuitting()) MergeResourceManager::Instance().CancelMergeResource();
    }
};

}

void AddItemFinder(Feature& feature) {
    feature.Window<MergeResourceController>(UINameConst::MergeResource);
    BoardHooks& hooks = BoardHooks::Instance();
    hooks.boardTouched.Add([](MergeBoardEnum) { MergeResourceManager::Instance().CancelMergeResource(); });
    hooks.screenMade.Add(MergeScreenOrder::Other,
                         [](MergeMainController& screen) { screen.GetNode().Attach<HandRemover>(); });
}

}
