#include "game/rewards/UIPopupRewardController.h"

#include <algorithm>
#include <utility>

#include "common/events/EventEnum.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardTitles.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"
#include "services/settings/SettingManager.h"

namespace Game {
namespace {

constexpr auto CollectButton = "Root/getRward";

// The slots that show one reward, two rewards, and so on.
constexpr size_t showOrder[][UIPopupRewardController::mostRewards] = {{2},
                                                                      {1, 3},
                                                                      {1, 2, 3},
                                                                      {1, 2, 3, 6},
                                                                      {0, 1, 2, 3, 4},
                                                                      {0, 1, 2, 3, 4, 6},
                                                                      {0, 1, 2, 3, 4, 5, 7},
                                                                      {0, 1, 2, 3, 4, 5, 6, 7}};

constexpr struct {
    const char* path;
    int sprite;
} boxParts[] = {{"Root/BoxMask/LidIcon (1)", 1},
                {"Root/TopGroup/Middle/Icon/ImageTop", 1},
                {"Root/TopGroup/Middle/Icon/ImageBottom", 3},
                {"Root/BoxMask/Mask", 2}};

bool IsSmall(const ResData& reward) {
    static constexpr ResData most[] = {{UserData::Diamond, 10}, {UserData::Coin, 100}, {UserData::Energy, 30}};
    constexpr int mostWorth = 8;  // of board items
    if (const TableMergeItem* item = RowOf(reward.id))
        return item->price > 0 && item->price * reward.count <= mostWorth;
    return std::ranges::any_of(
        most, [&](const ResData& limit) { return reward.id == limit.id && reward.count <= limit.count; });
}

// A few small things, which the eye takes in at once.
bool IsSmallGift(const ResList& rewards) {
    constexpr size_t few = 3;
    return !rewards.empty() && rewards.size() <= few && std::ranges::all_of(rewards, IsSmall);
}

const char* OpeningState(ShowRewardType type) {
    return type == ShowRewardType::RoomBox   ? "appear"
           : type == ShowRewardType::TaskBox ? "appearCommon02"
                                             : "appearCommon";
}

}

void UIPopupRewardController::PrivateAwake() {
    BindClick(CollectButton, [this] { Collect(); });
    for (size_t i = 1; i <= mostRewards; ++i)
        rewardDatas.emplace_back(RewardData::FromSlot(Child(Format("Root/rewardGroup/reward{0}", i)))).SetActive(false);
}

void UIPopupRewardController::OnOpen() {
    resController = CurrencyGroupManager::Instance().GetCurrencyUseController();
    if (resController) barLift = resController->LiftAboveWindows();
    if (!args.title.empty()) Child("Root/Ribbon/Title").Require<LocalizeText>()->SetTerm(args.title);
    ShowBox();
    AudioManager::PlaySound(SoundId::RewardWindow);
    Child<Animator>("").Play(OpeningState(args.type));

    size_t count = std::min(args.rewards.size(), mostRewards);
    showRewardDatas.clear();
    for (size_t i = 0; i < count; ++i)
        showRewardDatas.emplace_back(rewardDatas[showOrder[count - 1][i]]).UpdateReward(args.rewards[i]);
    ArrangeSlots();
    if (count > 0) EventEnum::REWARD_POPUP.Raise();
}

// Up to four lie in a line; more are shared out between two, the larger half above.
void UIPopupRewardController::ArrangeSlots() {
    constexpr size_t longestLine = 4;
    constexpr float width = 150, height = 144;
    const size_t count = showRewardDatas.size(), upper = count > longestLine ? (count + 1) / 2 : count;
    for (size_t i = 0; i < count; ++i) {
        const bool isUpper = i < upper;
        const size_t place = isUpper ? i : i - upper, inLine = isUpper ? upper : count - upper;
        showRewardDatas[i].node->SetAnchoredPosition(
            {(static_cast<float>(place) - static_cast<float>(inLine - 1) / 2) * width, upper == count ? 0
                                                                                       : isUpper      ? height / 2
                                                                                                      : -height / 2});
    }
}

// The box and the ribbon have the colour of the event that pays. Each box of the newcomer's room has one of its own.
void UIPopupRewardController::ShowBox() {
    const AccentColors accent = ColorsOf(RewardAccentOf(args.title));
    for (const auto& part : boxParts) Child<Image>(part.path).SetColor(accent.fill);
    ColorRibbon(Child("Root/Ribbon"), Child<Text>("Root/Ribbon/Title"), accent);
    constexpr const char* colours[] = {"Green", "Blue", "Pink", "Red"};
    if (args.type < ShowRewardType::New1 || args.type > ShowRewardType::New4) return;
    const char* colour = colours[static_cast<int>(args.type) - static_cast<int>(ShowRewardType::New1)];
    for (const auto& [path, sprite] : boxParts) {
        auto& image = Child<Image>(path);
        image.SetColor({});
        image.SetSprite(Assets::FindSprite("NewbieRoomAtlas", Format("UINewbieRoomMain_{0}_Icon{1}", colour, sprite)));
        if (args.type == ShowRewardType::New4 && sprite == 1) image.SetNaturalSize();
    }
}

void UIPopupRewardController::ShowInPassing() {
    collectsItself = IsSmallGift(args.rewards);
    if (collectsItself) Child<Animator>("").Play("appearSum");
}

void UIPopupRewardController::OnAnimationCall(const std::string& name) {
    if (name == "OnAnimationFinished") OnAnimationFinished();
}

void UIPopupRewardController::OnAnimationFinished() {
    Start(this, Reveal());
}

Routine UIPopupRewardController::Reveal() {
    constexpr double animStep = 0.05, waitTime = 0.1, timeToRead = 0.4;
    if (!showRewardDatas.empty()) {
        ShakeManager::ShakeMedium();
        for (size_t i = 0; i < showRewardDatas.size(); ++i) {
            showRewardDatas[i].SetActive(true);
            showRewardDatas[i].PlayAnimation("appear");
            co_await Seconds(animStep);
        }
        co_await Seconds(waitTime);
    }
    animFinished = true;
    if (!collectsItself) co_return Child(CollectButton).SetActive(true);
    co_await Seconds(timeToRead);
    Collect();
}

bool UIPopupRewardController::OnBack() {
    Collect();
    return true;
}

void UIPopupRewardController::Collect() {
    if (!std::exchange(animFinished, false)) return;
    Child(CollectButton).SetActive(false);
    std::exchange(args.clickGetCall, {})();
    FlyObjectManager::Instance().FlyObject(showRewardDatas, resController.Get());
    args.expected.Release();  // the flights hold the counters back from here on
    collectsItself ? CloseNow() : AnimCloseWindow();
}

void UIPopupRewardController::OnCloseWindow(bool) {
    barLift.reset();
    CommonRewardManager::Instance().FinishClosedPage(std::exchange(args, {}));
}

}
