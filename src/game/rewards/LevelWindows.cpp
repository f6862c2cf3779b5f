/*
 * Shows the progress toward the next level, and carries out the step to it. The first window just
 * reads the level model and lists the coming prizes. The second closes the first, notes the prizes
 * as expected, raises the level and shows what that brought. Its button then sends the prizes
 * flying and closes the window. The order in its OnOpen counts, because the prizes are looked up
 * by the level that is being left.
 */
#include "game/rewards/LevelWindows.h"

#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/ResData.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/WindowTurn.h"

namespace Game {
namespace {

constexpr auto Rewards = "Root/ContentGroup/UnitList", ClaimButton = "Root/ContentGroup/Button";

ResList RewardsOf(int level) {
    const Config::TableLevel* row = ExperenceModel::GetCurrentLevelConfigByLevel(level);
    // A level without a row brings an empty list, which the prize row simply gets to show.
    return row ? ResData::FromLists(row->reward, row->amount) : ResList();
}

// The prizes bounce in one after the other.
void PopInPrizes(const RewardRow& row) {
    constexpr float frame = 1.f / 60;
    float delay = 0.2f;
    for (const RewardData& prize : row.Slots()) {
        Node& slot = *prize.node;
        // Read before the slot is shrunk, as the bounce ends at the slot's own scale, which need
        // not be 1.
        float full = slot.LocalScale().x;
        slot.SetLocalScale(0);
        Sequence bounce;
        // A tween of no length makes the slot jump to 0.3 at its turn. The bounce then takes 28
        // frames, and the next prize starts 8 frames after this one, so they overlap.
        bounce.Insert(delay, Tween::Scale(slot, 0.3f * full, 0))
            .Append(Tween::Scale(slot, 1.2f * full, 7 * frame))
            .Append(Tween::Scale(slot, 0.9f * full, 11 * frame))
            .Append(Tween::Scale(slot, full, 10 * frame));
        bounce.SetTarget(&slot);
        delay += 8 * frame;
    }
}

}

void UIPopupMergeLevelTipsController::OnOpen() {
    auto& levels = ExperenceModel::Instance();
    // At the last level the bar is full, "Max" replaces the total and no prizes are listed.
    bool isLast = levels.IsMaxLevel();
    Child<Text>("Root/ContentGroup/Slider/StarSlider/Text").SetText(Utils::FormatNumber(levels.GetLevel()));
    Child<Slider>("Root/ContentGroup/Slider").SetValue(isLast ? 1 : levels.GetPercentExp());
    Child<Text>("Root/ContentGroup/Slider/ExperienceText")
        .SetText(isLast ? Format("{0:N0}/{1:N0}", levels.GetExp(), "Max")
                        : Format("{0:N0}/{1:N0}", levels.GetExp(), levels.GetCurrentLevelTotalExp()));
    Child<Text>("Root/ContentGroup/NextText").SetText(Localized(isLast ? "ui_level_max" : "ui_level_next"));
    Child<RewardRow>(Rewards).Show(isLast ? ResList() : RewardsOf(levels.GetLevel()), {.info = PrizeInfo::Both});
    PopInPrizes(Child<RewardRow>(Rewards));
}

void UIPopupMergeLevelTipsShowController::PrivateAwake() {
    isPlayDefaultAudio = false;
    BindClick(ClaimButton, [this] { Collect(); });
}

void UIPopupMergeLevelTipsShowController::OnOpen() {
    UIManager::Close<UIPopupMergeLevelTipsController>();
    auto& levels = ExperenceModel::Instance();
    // Must come before LevelUp, as must Expect, which has to know of the prizes before they are
    // granted.
    const ResList prizes = RewardsOf(levels.GetLevel());
    expected = CurrencyGroupManager::Instance().Expect(prizes);
    levels.LevelUp();
    AudioManager::PlaySound(SoundId::Announcement);
    AudioManager::PlaySound(SoundId::LevelUp);
    Child<Text>("Root/ContentGroup/StarGroup/Text").SetText(Utils::FormatNumber(levels.GetLevel()));
    Child<RewardRow>(Rewards).Show(prizes);

    // The window opens under a finger that is still tapping the board, so it takes no taps until the prizes stand.
    constexpr double timeToLook = 0.5;
    Child(ClaimButton).SetActive(false);
    After(this, Child<RewardRow>(Rewards).PopIn() + timeToLook, [this] { Child(ClaimButton).SetActive(true); });
}

void UIPopupMergeLevelTipsShowController::ClickUIMask() {
    // A tap beside the window counts once the button shows. It closes without flights; the prizes
    // are the player's already.
    if (Child(ClaimButton).IsActive()) AnimCloseWindow();
}

void UIPopupMergeLevelTipsShowController::Collect() {
    FlyObjectManager& flights = FlyObjectManager::Instance();
    // Each flight's callback holds a share of the turn, so it ends with the last of them. They
    // belong to the flight manager because this window closes at once.
    const auto turn = std::make_shared<WindowTurn>();  // nothing opens unasked until the last has landed
    for (const RewardData& slot : Child<RewardRow>(Rewards).Slots())
        flights.FlyToItemTarget({slot.type, slot.num}, slot.node->Position(), prizeFlight, {&flights, [turn] {}});
    // Released after the flights have started, so that there is no gap between the two holds.
    expected.Release();  // the flights hold the button back from here on
    AnimCloseWindow();
}

}
