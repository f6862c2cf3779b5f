#include "game/merge/popups/UIPopupMergeInformationController.h"

#include <algorithm>
#include <ranges>

#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/popups/MergeInfoUpCell.h"
#include "game/merge/screen/ItemTexts.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr const char* GetButton = "GetButton";

bool Makes(const std::vector<int>& output) {
    return !output.empty() && output.front() > 0;
}

// A producer as the player knows it best: the highest one of its chain that they have seen and that gives something.
int BestKnown(int producer) {
    const TableMergeItem* row = RowOf(producer);
    const TableMergeLine* line = row ? Config::GameConfigManager::GetMergeLine(row->in_line) : nullptr;
    if (!line || !Makes(line->output)) return -1;
    for (int id : std::views::reverse(line->output)) {
        const TableMergeItem* item = RowOf(id);
        if (item && Makes(item->output) && MergeManager::Instance().IsShowedItemId(id)) return id;
    }
    return producer;
}

}

void UIPopupMergeInformationController::PrivateAwake() {
    MergeInfoWindow::PrivateAwake();
    panel = &Child("Root/Panel");
    Node* button = BindClick(
        GetButton, [this] { GetResource(); }, panel.Get());
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.isFinished(GuideTriggerPosition::CloseItemInfo)) return;
    guide.RegisterTarget(GuideTargetType::CloseItemInfo, button);
    guide.Trigger(GuideTriggerPosition::CloseItemInfo, "");
}

void UIPopupMergeInformationController::Fill() {
    panel->Child<Text>("Frame/Title").SetText(Localized(itemConfig->name_key));
    panel->Child<Image>("Item/Picture/Icon").SetSprite(UserData::GetResourceIcon(itemConfig->id));
    std::string text = itemConfig->showText ? DescribeItem(*itemConfig) : "";
    panel->Child("Item/Text").SetActive(!text.empty());
    panel->Child<Text>("Item/Text").SetText(text);
    ShowAnimation();
    InitItems();
    InitProduct();
    InstantiateNextCell();

    GuideSubSystem& guide = GuideSubSystem::Instance();
    std::string id = std::to_string(itemConfig->id);
    bool isTaught = guide.IsTargetTypeGuide(GuideTargetType::CloseItemInfo);
    // The way leads over the board, so it can only be shown there.
    bool hasWay = options.isShowGetResource && SceneFsm::Current() == StatusType::Game &&
                  MergeResourceManager::HaveMergeItem(itemConfig);
    SetResourcesActive(IsType(itemConfig, MergeItemType::item) && (isTaught || hasWay));
    guide.RegisterTarget(GuideTargetType::InfoDes, &panel->Child("Frame/CloseButton"), {.param = id});
    guide.Trigger(GuideTriggerPosition::InfoDes, id, id);
}

void UIPopupMergeInformationController::SetResourcesActive(bool active) {
    panel->Child(GetButton).SetActive(active);
}
bool UIPopupMergeInformationController::IsResourcesActive() const {
    return panel->Child(GetButton).IsActiveSelf();
}

// Some items have a little scene of their own.
void UIPopupMergeInformationController::ShowAnimation() {
    Node& group = panel->Child("AnimGroup");
    group.DestroyChildren();
    const std::string& asset = itemConfig->showAnimAsset;
    group.SetActive(!asset.empty());
    if (!asset.empty() && !Views::TryCreate("Prefabs/Merge/" + asset, &group))
        Log::Error("Prefabs/Merge/{0}未找到,确认ItemConfig.id={1}的showAnimAsset配置", asset, int(itemConfig->id));
}

void UIPopupMergeInformationController::InitItems() {
    Node& chain = panel->Child("Chain");
    chain.DestroyChildren();
    const TableMergeLine* line = Config::GameConfigManager::GetMergeLine(itemConfig->in_line);
    std::vector<int> ids;
    if (line) ids = line->output;
    std::erase_if(ids, [](int id) { return !RowOf(id); });
    chain.SetActive(ids.size() > 1);
    if (line && !line->customSort) std::ranges::sort(ids);
    size_t inRow = static_cast<size_t>(std::max(chain.Child<GridLayout>("").GetRules().columns, 1));
    for (size_t i = 0; i < ids.size(); ++i) {
        bool isLast = i + 1 == ids.size() || (i + 1) % inRow == 0;
        Node* view = Views::Create("Merge/MergeInformationCell1", &chain);
        if (!view) break;
        view->SetName("Level" + std::to_string(i + 1));  // play scripts find it by this
        auto* cell = view->Attach<MergeInfoUpCell>();
        cell->Init(*RowOf(ids[i]), ids[i] == itemConfig->id, isLast);
        cell->OfferAward({this, &UIPopupMergeInformationController::TakeAwards});
    }
}

// One tap takes all that wait in the chain.
void UIPopupMergeInformationController::TakeAwards() {
    for (MergeInfoUpCell* cell : panel->Child("Chain").GetInChildren<MergeInfoUpCell>()) cell->TakeAward();
}

// Each leads on to its own information.
void UIPopupMergeInformationController::FillCells(const char* name, const std::vector<int>& items) {
    Node& cells = panel->Child(name);
    cells.DestroyChildren();
    for (int id : items) {
        if (!RowOf(id)) continue;
        Node* cell = Views::Create("Merge/MergeInformationCell2", &cells);
        if (!cell) break;
        cell->Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(id));
        BindClick(
            "",
            [id] {
                if (!GuideSubSystem::Instance().IsTargetTypeGuide(GuideTargetType::CloseItemInfo))
                    MergeInfoView::Instance().OpenMergeInfo(id);
            },
            cell);
    }
}

void UIPopupMergeInformationController::InitProduct() {
    std::vector<int> items = itemConfig->output;
    if (itemConfig->subType == 1 && DollEvent::Get().IsOpen())
        if (std::vector<int> queue = DollEvent::Get().PresetQueue(); !queue.empty()) {
            items.clear();
            for (int id : queue)
                if (!std::ranges::count(items, id)) items.push_back(id);
        }
    const char* title = "ui_merge_item_information_building";
    if (!Makes(items)) {
        title = "ui_merge_item_information_material";
        items.clear();
        for (int producer : itemConfig->re_line) items.push_back(BestKnown(producer));
        std::erase(items, -1);
    }
    for (const char* part : {"Line", "OriginText", "Origin"}) panel->Child(part).SetActive(!items.empty());
    panel->Child<Text>("OriginText").SetText(Localized(title));
    FillCells("Origin", items);
}

// What the next level makes beyond what this one does.
void UIPopupMergeInformationController::InstantiateNextCell() {
    const TableMergeItem* next = RowOf(itemConfig->next_level);
    std::vector<int> items;
    if (next) items = next->output;
    for (int id : itemConfig->output)
        if (auto same = std::ranges::find(items, id); same != items.end()) items.erase(same);
    for (const char* part : {"NextText", "Next"}) panel->Child(part).SetActive(!items.empty());
    FillCells("Next", items);
}

void UIPopupMergeInformationController::OnCloseWindow(bool /*destroy*/) {
    for (auto step : {GuideTargetType::CloseItemInfo, GuideTargetType::InfoDes})
        GuideSubSystem::Instance().FinishCurrent(step);
}

bool UIPopupMergeInformationController::CanClose() const {
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    return !guide.IsTargetTypeGuide(GuideTargetType::CloseItemInfo) &&
           !guide.IsTargetTypeGuide(GuideTargetType::ClickTaskNeedItem);
}

// The finder takes over: nothing comes back that was open before.
void UIPopupMergeInformationController::GetResource() {
    const bool isTaught = GuideSubSystem::Instance().IsTargetTypeGuide(GuideTargetType::CloseItemInfo);
    AnimCloseWindow({this, [item = itemConfig, isTaught] {
                         constexpr int taughtProducer = 100003;
                         MergeResourceManager& finder = MergeResourceManager::Instance();
                         if (isTaught) {
                             finder.GetMergeResource(RowOf(taughtProducer));
                             finder.CancelMergeResource();
                         } else {
                             finder.LeadTo(item);
                         }
                         MergeGuideLogic::Instance().CheckMergeGuide();
                     }});
}

}
