#include "events/ranked/aquarium/UIFishCultureMainController.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "common/time/TimeTexts.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/ranks/RankButton.h"
#include "events/kit/views/ProgressBar.h"
#include "events/ranked/aquarium/FishCultureEvents.h"
#include "events/ranked/aquarium/FishCultureModel.h"
#include "events/ranked/aquarium/FishNode.h"
#include "framework/Presence.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"
#include "ui/widgets/Countdown.h"

namespace Game {

namespace {

using Fish = FishCultureModel::Fish;

constexpr std::string_view NextFish = "Root/LevelGroup/Next/TipsBtn";

void ShowPicture(Node& icon, const Fish& fish) {
    icon.Require<Image>()->SetSprite(
        Assets::FindSprite("AquariumIconAtlas", "aquarium-fish" + std::to_string(fish.Fish)));
}

const Fish* FindFish(int id) {
    const std::vector<const Fish*> all = Aquarium().AllFish();
    auto found = std::ranges::find_if(all, [id](const Fish* fish) { return fish->Id == id; });
    return found == all.end() ? nullptr : *found;
}

void TellRent(const Node& picture, const Fish& fish) {
    RewardTipController::ShowAbove(picture, ResData::FromLists(fish.RewardId, fish.RewardNum));
}

// The fish have their places on the track at even distances, whatever they cost.
RewardTrack PlacesOf(const std::vector<const Fish*>& all) {
    RewardTrack places;
    for (int number = 0; const Fish* fish : all)
        places.Add({fish->Id, ++number, ResData::FromLists(fish->RewardId, fish->RewardNum)});
    return places;
}

}

FishNode& UIFishCultureMainController::Tank() const {
    return *Child("Root/FishGroup").Require<FishNode>();
}

void UIFishCultureMainController::PrivateAwake() {
    BindHelp(UINameConst::UIPopupFishCulturePreview);
    // It counts down to the last shell. Who looks in afterwards finds it at zero.
    Child("Root/TimeGroup").Require<Countdown>()->format = [](int64_t left) {
        return CommonUtils::FormatLongToTimeStr(Aquarium().IsRunning() ? left : 0);
    };
    Node& next = Child(NextFish);
    BindClick(NextFish, [&next] {
        if (const Fish* fish = Aquarium().GetNextFish()) TellRent(next, *fish);
    });
    RewardTipController::RegisterTips(next);
    EventEnum::FishCultureScoreChange.Listen({this, [this](int, int) { ShowNext(); }});
    EventEnum::FishCultureGetNewFish.Listen({this, [this](int id) { Tank().AddNewFish(FindFish(id)->Fish); }});
}

void UIFishCultureMainController::OnOpen() {
    constexpr double untilPurchase = 0.1, untilFree = 2;
    FishCultureModel& aquarium = Aquarium();
    aquarium.Storage().isStart = true;
    Child("Root/ButtonRank").Require<RankButton>()->Init(aquarium.Board());

    Prizes().dress = {this, &UIFishCultureMainController::DressFish};
    Prizes().Show(PlacesOf(aquarium.AllFish()), aquarium.CountBought());
    ShowBought();
    std::vector<int> looks;
    for (int id : aquarium.Storage().collectList)
        if (const Fish* fish = FindFish(id)) looks.push_back(fish->Fish);
    Tank().Init(looks);
    ShowNext();

    if (aquarium.IsRunning() && aquarium.GetNextFish() && !aquarium.CanBuy())  // or another fish is the next one soon
        TeachAt(Child(NextFish), FishCultureStart);
    if (aquarium.CanBuy()) After(this, untilFree, [busy = StayOpen()] {});
    After(this, untilPurchase, [this] { BuyNext(); });
}

void UIFishCultureMainController::ShowNext() {
    const Fish* next = Aquarium().GetNextFish();
    Child<Text>("Root/NumGroup/Text").SetText(Utils::FormatNumber(Aquarium().GetScore()));
    const bool isGathering = next && Aquarium().IsRunning();
    Child("Root/Host/Speech/Text").Require<LocalizeText>()->SetTerm(isGathering ? "aquarium_hint" : "aquarium_host");
    Node& card = Child("Root/LevelGroup/Next");
    card.SetActive(next != nullptr);
    Node& full = Child("Root/LevelGroup/Full");
    full.SetActive(next == nullptr);
    if (!next) {
        const std::vector<const Fish*> all = Aquarium().AllFish();
        const int count = static_cast<int>(all.size());
        if (!all.empty()) ShowPicture(full.Child("Net/Icon"), *all.back());
        return full.Child("Trough/Fill").Require<ProgressBar>()->Show({count, count});
    }
    ShowPicture(card.Child("TipsBtn/Icon"), *next);
    card.Child("Trough/Fill").Require<ProgressBar>()->Show(Aquarium().ToNextFish());
}

void UIFishCultureMainController::ShowBought() {
    const Progress bought{Aquarium().CountBought(), static_cast<int>(Aquarium().AllFish().size())};
    Child<Text>("Root/LevelGroup/Bought").SetText(bought.Text());
}

void UIFishCultureMainController::DressFish(const RewardTrack::Step& place, Node& row) {
    const Fish* fish = FindFish(place.id);
    if (!fish) return;
    for (const char* state : {"Locked", "Taken"}) ShowPicture(row.Child(state).Child("Icon"), *fish);
    BindClick(
        "", [picture = &row, fish] { TellRent(*picture, *fish); }, &row);
    RewardTipController::RegisterTips(row);
}

// The rent is paid before the fish swims in, so nothing depends on what the player sees of it.
void UIFishCultureMainController::BuyNext() {
    constexpr double untilRewards = 0.5;
    if (untold || !Aquarium().CanBuy()) return;
    untold = Aquarium().BuyFish();
    auto tell = [this] {
        ShowBought();
        After(this, untilRewards, [this] {
            std::exchange(untold, {})->Show({this, &UIFishCultureMainController::BuyNext});
        });
    };
    Prizes().MoveTo(Aquarium().CountBought(), {this, tell});
}

// Whoever leaves while a fish moves in still sees what it pays.
void UIFishCultureMainController::OnCloseWindow(bool /*destroy*/) {
    if (untold && Presence::IsThere()) untold->FlyFrom(Tank().GetNode().Position());
}

// --- The announcement and the offer

void UIPopupFishCulturePreviewController::OnOpen() {
    const bool isFilling = Owner().Phase() == EventPhase::Preview;
    Child("Root/Host/Speech/Text").Require<LocalizeText>()->SetTerm(isFilling ? "aquarium_preview" : "aquarium_host");
}

void UIPopupFishCultureShopBuyController::OnOpen() {
    const Progress price = Aquarium().ToNextFish();
    Child<Text>("Root/Price/Text").SetText(Utils::FormatNumber(price.need));
    const bool canBuy = Aquarium().CanBuy();
    Child<Button>("Root/Button").SetInteractable(canBuy);
    Child<Image>("Root/Button").SetSprite(Assets::FindSprite(canBuy ? "button-green" : "button-grey"));
}

void UIPopupFishCultureShopBuyController::OnButton() {
    AnimCloseWindow([] {
        if (Aquarium().CanBuy()) Aquarium().BuyFish().Show();
    });
}

}
