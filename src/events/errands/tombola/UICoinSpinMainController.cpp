#include "events/errands/tombola/UICoinSpinMainController.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>
#include <utility>

#include "events/errands/ErrandEvents.h"
#include "events/kit/guides/WindowLessons.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/Toggle.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

constexpr float fullTurn = 360;

std::string TabOf(int wheel) {
    return Format("Root/Bottom/TogGroup/TogRoulette{0}", wheel);
}

// The prizes hang upright, like the cabins of a big wheel.
void TurnTo(Node& disc, float angle) {
    disc.SetLocalAngle(angle);
    for (int field = 0; field < static_cast<int>(Config::CoinSpinConfigManager::MostFields); ++field)
        if (Node* place = disc.Find(std::to_string(field))) place->SetLocalAngle(-angle);
}

// Every other sector is coloured. With an odd number of them the last one lies beside the first, and is paler.
void ShowSector(Node& sector, int field, int count) {
    sector.SetActive(field < count && field % 2 == 0);
    if (!sector.IsActiveSelf()) return;
    const float width = fullTurn / static_cast<float>(count);
    auto& image = sector.Child<Image>("");
    sector.SetLocalAngle(width / 2 - width * static_cast<float>(field));
    image.SetFillAmount(1 / static_cast<float>(count));
    image.SetAlpha(field > 0 && field == count - 1 ? 0.5f : 1);
}

// Returns -1 if all are equally likely.
int RarestField(const std::vector<int>& weights) {
    const auto [least, most] = std::ranges::minmax_element(weights);
    return least == weights.end() || *least == *most ? -1 : static_cast<int>(least - weights.begin());
}

}

void UICoinSpinMainController::PrivateAwake() {
    for (int wheel = 1; wheel <= CoinSpinModel::Wheels; ++wheel) {
        BindValueChange(TabOf(wheel), [this, wheel](bool isOn) {
            if (isOn) OnTab(wheel);
        });
        Child<Text>(TabOf(wheel) + "/Tips/HintTip/Root/Text").SetText(Localized("tombola_locked", wheel - 1));
        Node& box = Wheel(wheel).Child("BoxBtn");
        BindClick(
            "BoxBtn", [this, wheel](Node& clicked) { ShowBox(wheel, clicked); }, &Wheel(wheel));
        RewardTipController::RegisterTips(box);
    }
    BindClick("Root/SpinButton", [this] { OnSpin(); });
    BindClick("Root/HelpButton", [this] {
        if (IsBusy()) return;
        UIManager::Instance().OpenHomeWindow(UINameConst::UICoinSpintHelp);
    });
    EventEnum::COIN_SPIN_GET_COIN.Listen({this, [this] {
                                              if (!IsBusy()) ShowCounts();
                                          }});
}

void UICoinSpinMainController::OnOpen() {
    constexpr double beforeLessons = 0.5;
    if (IsBusy()) return;
    ShowWheels();
    if (TeachAt(Child("Root/SpinButton"), CoinSpinPlay)) return;
    TeachAfter(*this, beforeLessons, [this] {
        if (IsBusy() || TeachAt(Child("Root/Bottom/Content"), CoinSpinProgress, false)) return;
        TeachAt(Child("Root/HelpButton"), CoinSpinIntroduce);
    });
}

// --- Wheels

Node& UICoinSpinMainController::Wheel(int wheel) const {
    return Child(Format("Root/RouletteGroup/Roulette{0}", wheel));
}

Node& UICoinSpinMainController::FieldOf(int wheel, int field) const {
    return Wheel(wheel).Child(Format("Content/{0}", field));
}

void UICoinSpinMainController::ShowWheels() {
    for (int wheel = 1; wheel <= CoinSpinModel::Wheels; ++wheel) FillWheel(wheel);
    const int current = std::min(Model().CurrentWheel(), CoinSpinModel::Wheels);
    Child<Toggle>(TabOf(current)).SetOnSilently(true);
    ShowWheel(current);
}

// The fields stand clockwise at equal distances, the first one at the top. The rarest of them shines. The tab shows
// what the box in the middle holds.
void UICoinSpinMainController::FillWheel(int wheel) {
    constexpr float radius = 164;
    const CoinSpinModel::Stage* stage = Model().GetCoinSpinStage(wheel);
    const int count = stage ? static_cast<int>(stage->RewardId.size()) : 0;
    const int rarest = stage ? RarestField(stage->RewardWeight) : -1;
    Node& disc = Wheel(wheel).Child("Content");
    disc.Child("Shine").SetActive(rarest >= 0);
    for (int field = 0; field < static_cast<int>(Config::CoinSpinConfigManager::MostFields); ++field) {
        Node& place = FieldOf(wheel, field);
        place.SetActive(field < count);
        ShowSector(disc.Child("Sectors").Child(std::to_string(field)), field, count);
        if (field >= count) continue;
        const float angle = fullTurn * static_cast<float>(field) / static_cast<float>(count);
        const float radians = angle * std::numbers::pi_v<float> / (fullTurn / 2);
        place.SetAnchoredPosition({radius * std::sin(radians), radius * std::cos(radians)});
        if (field == rarest) disc.Child("Shine").SetAnchoredPosition(place.AnchoredPosition());
        if (const ResList prize = WhatArrives(CoinSpinModel::PrizeOf(*stage, field)); !prize.empty()) {
            place.Child<Image>("Item/Icon").SetSprite(UserData::GetResourceIcon(prize[0].id));
            place.Child<Text>("Item/Text").SetText(UserData::ParseRewardNumText(prize[0].id, prize[0].count));
        }
        place.Child("Finish").SetActive(Model().IsWon(wheel, field));
    }
    if (const ResList box = stage ? CoinSpinModel::BoxOf(*stage) : ResList{}; !box.empty())
        ShowPrize(Child(TabOf(wheel) + "/Prize"), box[0]);
    TurnTo(disc, disc.LocalAngle());
}

// A wheel that has not had its turn yet says so, and the old one stays.
void UICoinSpinMainController::OnTab(int wheel) {
    constexpr double hintSeconds = 1;
    if (!IsBusy() && wheel <= Model().CurrentWheel()) return ShowWheel(wheel);
    Child<Toggle>(TabOf(shownWheel)).SetOnSilently(true);
    if (IsBusy()) return;
    for (int other = 1; other <= CoinSpinModel::Wheels; ++other)
        Child(TabOf(other) + "/Tips").SetActive(other == wheel);
    hint.Cancel();
    hint = After(this, hintSeconds, [this, wheel] { Child(TabOf(wheel) + "/Tips").SetActive(false); });
}

void UICoinSpinMainController::ShowWheel(int wheel) {
    shownWheel = wheel;
    for (int other = 1; other <= CoinSpinModel::Wheels; ++other) {
        Wheel(other).SetActive(other == wheel);
        Child(Format("Root/CountGroup/BGGroup/CountRouletteBG{0}", other)).SetActive(other == wheel);
        Child(Format("Root/Bottom/Content/BGGroup/RouletteBG{0}", other)).SetActive(other == wheel);
    }
    ShowCounts();
}

void UICoinSpinMainController::ShowBox(int wheel, const Node& box) const {
    if (const CoinSpinModel::Stage* stage = Model().GetCoinSpinStage(wheel))
        RewardTipController::ShowAbove(box, CoinSpinModel::BoxOf(*stage));
}

void UICoinSpinMainController::ShowCounts(int spins, Progress coins) {
    Child<Text>("Root/CountGroup/Text").SetText(Utils::FormatNumber(spins));
    auto& bar = Child<Slider>("Root/Bottom/Content/Slider");
    bar.SetRange(0, static_cast<float>(std::max(coins.need, 1)));
    bar.SetValue(static_cast<float>(coins.have));
    Child<Text>("Root/Bottom/Content/Slider/Text").SetText(coins.Text());
    const bool canSpin = spins > 0 && shownWheel == Model().CurrentWheel();
    for (const char* look : {"BG", "Text"}) Child("Root/SpinButton").Child(look).SetActive(canSpin);
    for (const char* look : {"GreyBG", "GreyText"}) Child("Root/SpinButton").Child(look).SetActive(!canSpin);
}

// --- A spin

void UICoinSpinMainController::OnSpin() {
    if (IsBusy() || shownWheel != Model().CurrentWheel()) return;
    const int spins = Model().GetCoinSpinNum();
    const Progress coins = Model().ToNextSpin();
    std::optional<CoinSpinModel::Spin> spin = Model().UseCoinSpin();
    if (!spin) {
        TeachAt(Child("Root/Bottom/Content"), CoinSpinProgress, false);
        return;
    }
    PrizeBoxArgs box = PrizeBoxArgs::Paid(spin->box, spin->wheel);
    ShowCounts(spins - static_cast<int>(spin->fields.size()), coins);  // coins among the prizes would tell them
    Start(this, ShowSpin(std::move(*spin), std::move(box)));
}

Routine UICoinSpinMainController::ShowSpin(CoinSpinModel::Spin spin, PrizeBoxArgs box) {
    constexpr double beforeBox = 1;
    Busy busy = StayOpen();
    AudioManager::PlaySound(spin.isForAll ? SoundId::WheelPrize : SoundId::WheelSpin);
    if (!spin.isForAll) {
        const double turning = Turn(spin.wheel, spin.fields[0].field);
        co_await Seconds(turning);
        AudioManager::PlaySound(SoundId::WheelAdvance);
    }
    for (const CoinSpinModel::WonField& won : spin.fields) {
        const Node& place = FieldOf(spin.wheel, won.field);
        place.Child("Finish").SetActive(true);
        won.prize.FlyFrom(place.Position());
    }
    if (!box.rewards.empty()) {
        co_await Seconds(beforeBox);
        Task<> collected;
        box.collected = Completing(collected);
        UIManager::OpenAt<PrizeBox>(UINameConst::UICoinSpinOpenBox, std::move(box));
        co_await collected;
    }
    busy.reset();
    ShowCounts();
    if (Model().IsEnd())
        AnimCloseWindow();
    else if (!spin.box.empty())
        Child<Toggle>(TabOf(Model().CurrentWheel())).SetOn(true);
    else
        TeachAt(Child("Root/Bottom/Content"), CoinSpinProgress, false);
}

// It sets off and stops gently, after three whole turns.
float UICoinSpinMainController::Turn(int wheel, int field) {
    constexpr float seconds = 3, turns = 3;
    const std::vector<CurveKey> gently{{.time = 0, .value = 0}, {.time = 1, .value = 1}};
    Node& disc = Wheel(wheel).Child("Content");
    const auto count = static_cast<float>(Model().GetCoinSpinStage(wheel)->RewardId.size());
    const float end = turns * fullTurn + fullTurn * static_cast<float>(field) / count;
    Tween::Float(disc.LocalAngle(), end, seconds, {&disc, [&disc](float angle) { TurnTo(disc, angle); }})
        .SetEase(gently);
    return seconds;
}

}
