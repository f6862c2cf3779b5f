#include "game/merge/finder/Finder.h"

#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/model/BoardHooks.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

// The pointing hand. It opens without a sound.
class MergeResourceController : public Window<> {
public:
    void PrivateAwake() override { isPlayDefaultAudio = false; }
};

}

void AddItemFinder(Feature& feature) {
    feature.Window<MergeResourceController>(UINameConst::MergeResource);
    BoardHooks::Instance().boardTouched.Add(
        [](MergeBoardEnum) { MergeResourceManager::Instance().CancelMergeResource(); });
}

}
