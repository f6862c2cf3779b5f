#include "events/melon/MelonPopups.h"

#include <vector>

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/SkeletonView.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void UIPopupSummerWatermelonStartController::OnButton() {
    AnimCloseWindow({&Owner(), [event = &Owner<MelonEvent>()] { event->OpenMainPopup(); }});
}

void UISummerWatermelonRewardController::OnOpen() {
    const TableMergeItem* melon = args.rewards.empty() ? nullptr : RowOf(args.rewards.front().id);
    if (!melon) return;
    Child<Image>("Root/Reward").SetSprite(UserData::GetResourceIcon(melon->id));
    Child("Root/Reward/Text").Require<LocalizeText>()->SetTerm(melon->name_key);
    AudioManager::PlaySound(SoundId::EventBoardGift);
}

// Without rewards, the window is lower by their row.
void UIPopupSummerWatermelonEndController::OnOpen() {
    Node &window = Child("Root"), &row = Child("Root/Rewards");
    const bool hasRewards = !args.rewards.empty();
    if (row.IsActiveSelf() != hasRewards)
        window.SetSize(window.Size() + Vec2{0, hasRewards ? row.Size().y : -row.Size().y});
    row.SetActive(hasRewards);
    Child("Root/ButtonClose").SetActive(!hasRewards);
    EventNotice::OnOpen();
}

void UIPopupSummerWatermelonEndController::OnButton() {
    if (!args.rewards.empty())
        FlyObjectManager::Instance().FlyObject(Child<RewardRow>("Root/Rewards").Slots(), nullptr);
    EventNotice::OnButton();
}

bool UIPopupSummerWatermelonEndController::OnBack() {
    OnButton();
    return true;
}

// --- The album

void UIPopupSummerWatermelonlustratedController::OnOpen() {
    constexpr const char* grids[] = {"Root/ContentGroup/Viewport/Content/Illustrated1",
                                     "Root/ContentGroup/Viewport/Content/Illustrated2"};
    std::vector<int> lines = Owner<MelonEvent>().AlbumLines();
    for (size_t i = 0; i < std::size(grids); ++i) ShowLine(Child(grids[i]), lines[i]);
}

void MelonAlbumWindow::ShowLine(Node& grid, int line) {
    const auto& items = Config::GameConfigManager::GetMergeInLineItems(line);
    grid.SetActive(!items.empty());
    std::vector<Node*> cells;
    for (Node* child : grid.Children())
        if (child->Name().starts_with("Cell")) cells.push_back(child);
    while (!cells.empty() && cells.size() < items.size()) {
        cells.push_back(Node::Copy(*cells.front()));
        cells.back()->SetParent(&grid);
    }
    for (size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(i < items.size());
        if (i >= items.size()) continue;
        cells[i]->Child("Arrow").SetActive(i + 1 < items.size());
        ShowFind(*cells[i], items[i]->id);
    }
}

void MelonAlbumWindow::ShowFind(Node& cell, int itemId) {
    bool isMade = Event().IsFound(itemId), isTaken = Event().IsAwardTaken(itemId);
    cell.Child("Icon").SetActive(isMade);
    cell.Child("Gray").SetActive(!isMade);
    for (const char* look : {"Icon", "Gray/Icon"}) cell.Child<Image>(look).SetSprite(UserData::GetResourceIcon(itemId));
    cell.Child("Reward").SetActive(isMade && !isTaken);
    BindClick(
        "Reward", [this, cell = Ref<Node>(&cell), itemId] { TakeAward(cell, itemId); }, &cell);
}

void MelonAlbumWindow::TakeAward(Ref<Node> cell, int itemId) {
    constexpr float unwrap = 0.4f;
    if (!Event().ClaimAlbumAward(itemId)) return;
    OnAwardTaken();
    Node& gift = cell->Child("Reward");
    gift.Child<SkeletonView>("Award").Set(0, "work", /*loop=*/false);
    AudioManager::PlaySound("resource_acquire_diamond_fly");
    FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().Bar(),
                                             Event().GetUnlockMergeItemRewardNum(itemId), gift.Position(),
                                             {.time = 0.7f, .delayTime = 0.3f}, {this, [this] { OnAwardSeen(); }});
    After(this, unwrap, [this, cell, itemId] {
        AudioManager::PlaySound(SoundId::CollectionComplete);
        if (cell) ShowFind(*cell, itemId);
    });
}

}
