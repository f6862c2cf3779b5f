#pragma once
#include "common/events/EventEnum.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/screen/MergePackageUnit.h"
#include "ui/windows/Window.h"

namespace Game {

struct MergeTipsArgs {
    int itemId = -1;
};

// A small card with one item and a button that closes it. Nothing in play opens it yet.
class MergeInformationTipsController : public Window<MergeTipsArgs> {
public:
    void SetTipsInfo(int id) {  // only the first call counts
        auto* cell = Child("Root/ContentGroup/Item").Require<MergePackageUnit>();
        if (!cell->Item()) cell->SetItemInfomation(RowOf(id), MergePackageUnitType::bigInfo);
    }

private:
    void PrivateAwake() override {
        BindClick("Root/ContentGroup/Button", [this] { AnimCloseWindow(); });
        EventEnum::REWARD_POPUP.Post();
    }
    void OnOpen() override { SetTipsInfo(args.itemId); }
};

}
