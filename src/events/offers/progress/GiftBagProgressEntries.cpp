#include "events/offers/progress/GiftBagProgressEntries.h"

#include <algorithm>
#include <string>
#include <utility>

#include "config/merge/GameConfigManager.h"
#include "events/offers/progress/GiftBagProgressEvents.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "game/economy/UserData.h"
#include "platform/animation/Animator.h"
#include "platform/widgets/Image.h"
#include "sdk/core/Utils.h"
#include "store/model/StoreModel.h"

namespace Game {

// --- The badge

void GiftBagProgressRedPoint::Init(bool isTaskEntrance) {
    const Node* label = GetNode().Find(isTaskEntrance ? "Text" : "LayoutGroup/Text");
    numText = label ? label->Get<Text>() : nullptr;
    Callback<> refresh{this, [this] { UpdateUI(); }};
    EventGiftBagProgressBuyStateChange.Listen(refresh);
    EventGiftBagProgressCollectTask.Listen(refresh);
    EventGiftBagProgressCompleteTask.Listen(refresh);
    GetNode().SetActive(false);
    UpdateUI();
}

void GiftBagProgressRedPoint::UpdateUI() {
    const GiftBagProgressModel& model = GiftBagProgressModel::Instance();
    if (!numText || model.IsTextAnim || countUps > 0) return;
    shown = model.GetRewardEnergy();
    GetNode().SetActive(shown > 0);
    numText->SetText(Utils::FormatNumber(shown));
}

// --- The card

void Game_GiftBagProgress::OnBound() {
    Child<Button>("Root/Button").clicked.Add({this, [this] { OnButtonClick(); }});
    redPoint = Child("Root/node").Require<GiftBagProgressRedPoint>();
    redPoint->Init(/*isTaskEntrance=*/true);
}

// The card outlives a run, and the store may name its prices late, so all of it follows the model.
void Game_GiftBagProgress::OnRefresh() {
    const auto& model = Owner<GiftBagProgressModel>();
    for (const char* part : {"Root/Button", "Root/Price"}) Child(part).SetActive(!model.IsBought());
    Child("Root/TimeGroup").SetActive(model.IsBought());
    if (!model.IsBought()) PriceText().SetText(StoreModel::Instance().GetPrice(model.GlobalConfig()->ShopId));
    SetIcon();
    redPoint->UpdateUI();
}

void Game_GiftBagProgress::SetIcon() {
    const auto& tasks = Owner<GiftBagProgressModel>().DailyTaskConfig();
    if (tasks.empty()) return;
    int counted = tasks.front()->CollectType;
    if (counted > 0 && (UserData::IsResource(counted) || Config::GameConfigManager::GetItemConfig(counted)))
        Child<Image>("Root/node/BG (2)").SetSprite(UserData::GetResourceIcon(counted));
}

void Game_GiftBagProgress::UpdateText(int change, int newValue, float time, Callback<> callBack) {
    Text* number = redPoint->NumText();
    if (!number) return callBack();
    int from = std::max(newValue - change, 0);
    redPoint->GetNode().SetActive(true);
    number->SetText(Utils::FormatNumber(from));
    Tween::Int(from, std::max(newValue, 0), time,
               {number, [number](int64_t n) { number->SetText(Utils::FormatNumber(n)); }})
        .OnEnd(std::move(callBack));
}

void Game_GiftBagProgress::ExpectStars(int change) {
    constexpr float flightSeconds = 0.8f, countSeconds = 0.7f;
    ++redPoint->countUps;
    After(this, flightSeconds, [this, change] {
        // Of several tasks that finish together, each adds only its own part.
        int& shown = redPoint->shown;
        shown = std::min(shown + change, Owner<GiftBagProgressModel>().GetRewardEnergy());
        UpdateText(change, shown, countSeconds);
    });
    After(this, flightSeconds + countSeconds, [this] { --redPoint->countUps; });
}

// --- The picture beside the board

void Game_GiftBagProgressAnim::Show() {
    GetNode().SetActive(true);
    Play("appear");
}

void Game_GiftBagProgressAnim::Play(std::string_view state) {
    if (auto* animator = GetNode().Get<Animator>()) animator->Play(state);
}

}
