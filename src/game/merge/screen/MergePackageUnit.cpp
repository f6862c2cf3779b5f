#include "game/merge/screen/MergePackageUnit.h"

#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/widgets/PriceButton.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

// What a type of cell shows.
enum UnitPart : unsigned {
    UnitIcon = 1,
    UnitIfKnown = 2,  // a question mark stands in for an item that the player has not seen
    UnitLevel = 4,
    UnitName = 8,
    UnitCount = 16,
    UnitTips = 32,
    UnitChain = 64,  // the mark on the parent item, and an arrow to the next level
    UnitLock = 128,
    UnitPrice = 256,
    UnitTap = 512,
    UnitBuilding = 1024,
};

unsigned PartsOf(MergePackageUnitType type) {
    using enum MergePackageUnitType;
    switch (type) {
        case bag: return UnitIcon | UnitLevel | UnitName | UnitTips | UnitTap;
        case baglock: return UnitLock | UnitPrice | UnitTap;
        case bagMax: return UnitLock;
        case buildBag: return PartsOf(bag) | UnitBuilding;
        case buildBaglock: return PartsOf(baglock) | UnitBuilding;
        case buildBagUnlock: return UnitBuilding;
        case buildBagMax: return PartsOf(bagMax) | UnitBuilding;
        case info: return UnitIcon | UnitIfKnown | UnitLevel | UnitChain;
        case product:
        case infoTips: return UnitIcon | UnitTips | UnitTap;
        case productExplain: return UnitIcon | UnitChain | UnitTap;
        case bigInfo: return UnitIcon | UnitLevel | UnitName;
        case taskRewards: return UnitIcon | UnitCount | UnitTips | UnitTap;
        case taskXpRewards: return UnitIcon;
        case warning: return UnitIcon | UnitIfKnown | UnitLevel | UnitTips;
        case splite: return UnitIcon | UnitIfKnown | UnitLevel;
        case buildBundle: return UnitIcon | UnitIfKnown | UnitCount | UnitTips;
        case increasItem: return UnitIcon | UnitLevel;
        default: return 0;
    }
}

}

void MergePackageUnit::OnCreate() {
    Child<Button>("").clicked.Add({this, &MergePackageUnit::OnClickItem});
    Child<Button>("TipsBtn").clicked.Add({this, &MergePackageUnit::OnClickTips});
    MergeEvent::MERGE_INFO_PRODUCT_EXPLAIN.Listen({this, &MergePackageUnit::UpdateSelectedBg});
}

void MergePackageUnit::Show(const char* path, bool on) const {
    Child(path).SetActive(on);
}

void MergePackageUnit::ShowText(const char* path, std::string_view text) const {
    Show(path, true);
    Child<Text>(path).SetText(text);
}

void MergePackageUnit::ClearStatus() {
    for (const char* part : {"Icon", "IconNone", "Lock", "Lock/Price", "TagGroup", "TipsBtn", "SelectedBG", "Arrow",
                             "NameText", "LevelText", "TaskText", "TaskBG", "TaskBGNone"})
        Show(part, false);
    Child<Text>("LevelText").SetText("");
}

void MergePackageUnit::SetItemInfomation(const TableMergeItem* newItem, MergePackageUnitType newType, int count,
                                         int parentId) {
    item = newItem, type = newType;
    unsigned parts = PartsOf(type);
    ClearStatus();
    Show("BGBuilding", parts & UnitBuilding);
    Show("Lock", parts & UnitLock);
    Show("Lock/Price", parts & UnitPrice);
    Child<Button>("").SetInteractable(parts & UnitTap);
    if (parts & UnitLock && !(parts & UnitPrice)) SetLevelText(Localized("UI_bag_max"));
    if (!item || !(parts & UnitIcon)) return;

    bool isKnown = !(parts & UnitIfKnown) || item->id == parentId || MergeManager::Instance().IsShowedItemId(item->id);
    Show(isKnown ? "Icon" : "IconNone", true);
    if (isKnown) Child<Image>("Icon").SetSprite(MergeConfigManager::mergeIcon(item->image));
    Show("TipsBtn", parts & UnitTips);
    Show("SelectedBG", type == MergePackageUnitType::product || (parts & UnitChain && item->id == parentId));
    Show("Arrow", parts & UnitChain && item->next_level != -1);
    Show("TagGroup", parts & UnitCount);
    Child<Text>("TagGroup/Text").SetText(Format("x{0:N0}", count));
    if (parts & UnitName) SetNameText(Localized(item->name_key));
    if (parts & UnitLevel)
        SetLevelText(type == MergePackageUnitType::info ? std::to_string(item->level)
                                                        : Format(Localized("UI_item_level_value"), int(item->level)));
}

void MergePackageUnit::SetItemInfomation(int /*itemId*/, MergePackageUnitType newType) {
    type = newType;
    ClearStatus();
    Show("LevelText", type == MergePackageUnitType::notMergeIcon);
}

void MergePackageUnit::SetBagCost(int resource, int cost) {
    Child<PriceButton>("Lock/Price").SetPrice({resource, cost});
    Child<Image>("Lock/Price")
        .SetColor(UserData::Instance().CanAfford(resource, cost) ? Color{} : Color::Hex(0xA9A0B4));
}

void MergePackageUnit::SetNameText(std::string_view text) {
    ShowText("NameText", text);
}

void MergePackageUnit::SetLevelText(std::string_view text) {
    ShowText("LevelText", text);
}

void MergePackageUnit::SetTaskStatus(int current, int needed) {
    SetTaskText(Format("{0:N0}/{1:N0}", current, needed));
    Show("TaskBG", current >= needed);
    Show("TaskBGNone", current < needed);
}

void MergePackageUnit::SetTaskText(std::string_view text) {
    ShowText("TaskText", text);
    Show("TaskBG", true);
    Show("TaskBGNone", false);
    Show("LevelText", false);
}

void MergePackageUnit::SetGalleryAwards() {
    if (!item) return;
    const MergeManager& model = MergeManager::Instance();
    bool waits =
        !item->gallery_award.empty() && !model.IsItemGetGalleryAwards(item->id) && model.IsShowedItemId(item->id);
    if (waits && item->gallery_award.size() != 2) return Log::Error("当前图鉴奖励配置出错:{0}", int(item->id));
    Show("TipsBtn", waits);
}

void MergePackageUnit::GetGalleryAwards() {
    Show("TipsBtn", false);
}

void MergePackageUnit::UpdateSelectedBg(int selectedId) {
    if (type == MergePackageUnitType::productExplain && item) Show("SelectedBG", item->id == selectedId);
}

// The callbacks may fill this cell anew.
void MergePackageUnit::OnClickItem() {
    using enum MergePackageUnitType;
    if (auto call = tapped) return call();
    if (!item) return;
    if (type == productExplain) return MergeEvent::MERGE_INFO_PRODUCT_EXPLAIN.Post(item->id);
    bool tellsMore = type == product || type == infoTips || type == taskRewards;
    if (tellsMore && !GuideSubSystem::Instance().IsTargetTypeGuide(GuideTargetType::CloseItemInfo))
        MergeInfoView::Instance().OpenMergeInfo(item);
}

void MergePackageUnit::OnClickTips() {
    using enum MergePackageUnitType;
    if (auto call = tipsTapped) return call();
    if (type == productExplain) return OnClickItem();
    if (type == taskRewards || type == warning)
        MergeInfoView::Instance().OpenMergeInfo(item, {.isShowProbability = true});
    else if ((type == product || type == infoTips) && !GuideSubSystem::Instance().IsShowingGuide())
        MergeInfoView::Instance().OpenMergeInfo(item);
}

}
