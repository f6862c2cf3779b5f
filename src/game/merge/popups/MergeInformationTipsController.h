#pragma once
#include "common/events/EventEnum.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/screen/MergePackageUnit.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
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
        const TableMergeItem* item = RowOf(id);
        if (cell->Item() || !item) return;
        cell->SetItemInfomation(item, MergePackageUnitType::bigInfo);
        cell->Child("NameText").SetActive(false);  // it stands on the ribbon
        Child<Text>("Root/ContentGroup/Title").SetText(Localized(item->name_key));
    }

private:
    void PrivateAwake() override {
        BindClick("Root/ContentGroup/Button", [this] { AnimCloseWindow(); });
        EventEnum::REWARD_POPUP.Post();
    }
    void OnOpen() override { SetTipsInfo(args.itemId); }
};

}
