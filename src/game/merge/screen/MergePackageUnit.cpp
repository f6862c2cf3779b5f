#include "game/merge/screen/MergePackageUnit.h"

#include "game/economy/PriceButton.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/popups/MergeInfoView.h"
#include "platform/assets/Atlas.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/guide/GuideSubSystem.h"

namespace Game {

void MergePackageUnit::OnCreate() {
    Node& view = GetNode();
    if (auto* button = view.Get<Button>()) button->clicked.Add({this, &MergePackageUnit::Tap});
    if (Node* tips = view.Find("TipsBtn")) tips->Get<Button>()->clicked.Add({this, &MergePackageUnit::TapTips});
}

void MergePackageUnit::SetItemInfomation(const TableMergeItem* newItem, Type newType, int count) {
    item = newItem, type = newType;
    Node& view = GetNode();
    auto show = [&](const char* path, bool on) { view.Child(path).SetActive(on); };
    bool isKnown = item && (type != Type::warning || MergeManager::Instance().IsShowedItemId(item->id));
    show("Icon", isKnown);
    show("IconNone", item && !isKnown);
    show("Lock", type == Type::baglock || type == Type::bagMax);
    show("Lock/Price", type == Type::baglock);
    show("TagGroup", type == Type::taskRewards && count > 1);
    show("TipsBtn", item && (tipsTapped || type == Type::taskRewards || type == Type::warning));
    if (auto* button = view.Get<Button>())
        button->SetInteractable(type == Type::bag || type == Type::baglock || type == Type::taskRewards);
    if (isKnown) view.Child<Image>("Icon").SetSprite(MergeConfigManager::mergeIcon()->Find(item->image));
    view.Child<Text>("TagGroup/Text").SetText(Format("x{0}", count));

    std::string level;
    if (type == Type::bagMax)
        level = Localized("UI_bag_max");
    else if (item && type != Type::taskRewards)
        level = LocalizationManager::Instance().GetLocalizedStringWithFormats("UI_item_level_value", int(item->level));
    view.Child<Text>("LevelText").SetText(level);
}

void MergePackageUnit::SetBagCost(int resource, int cost) {
    Child<PriceButton>("Lock/Price").SetPrice({resource, cost});
}

// The callbacks may fill this cell anew.
void MergePackageUnit::Tap() {
    if (auto call = tapped) return call();
    if (type == Type::taskRewards && !GuideSubSystem::Instance().IsTargetTypeGuide(GuideTargetType::CloseItemInfo))
        MergeInfoView::Instance().OpenMergeInfo(item, {.isShowGetResource = true});
}

void MergePackageUnit::TapTips() {
    if (auto call = tipsTapped) return call();
    MergeInfoView::Instance().OpenMergeInfo(item, {.isShowGetResource = true, .isShowProbability = true});
}

}
