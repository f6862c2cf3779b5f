#include "game/rewards/UIPopupRewardController.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "game/merge/model/MergeEvent.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "services/audio/AudioManager.h"

namespace Game {
namespace {

constexpr int openSound = 30;
constexpr double untilFirst = 0.2, betweenSlots = 0.05;
constexpr size_t inLine = 4;
// What the rewards come out of; the newcomer's room has a gift for each of its boxes.
const char* BoxOf(ShowRewardType type) {
    switch (type) {
        case ShowRewardType::Common:
        case ShowRewardType::Gladrun: return "icon-basket";
        case ShowRewardType::TaskBox: return "icon-parcel";
        default: return "icon-gift";
    }
}

constexpr auto Lines = "Root/BgPopupBoand/rewardGroup", CollectButton = "Root/BgPopupBoand/getRward";

}

void UIPopupRewardController::PrivateAwake() {
    BindClick(CollectButton, [this](Node&) { Collect(); });
}

void UIPopupRewardController::Show(CommonRewardManager::Page next) {
    page = std::move(next);
    AudioManager::PlaySound(Config::GlobalConfigManager::GetSoundName(openSound));
    CurrencyGroupManager::Instance().SetCanvasSortOrder(GetCanvas()->Order() + 1);

    GetItem<Image>("Root/Box")->SetSprite(Assets::FindSprite(BoxOf(page.type)));

    // More than one line shares them evenly.
    size_t count = page.rewards.size(), inFirst = count > inLine ? (count + 1) / 2 : count;
    const Node& lines = *GetItem(Lines);
    for (int line = 0; line < 2; ++line) {
        size_t used = line == 0 ? inFirst : count - inFirst;
        lines.Child(line)->SetActive(used > 0);
        for (size_t i = 0; i < inLine; ++i) {
            Node* slot = lines.Child(line)->Child(static_cast<int>(i));
            slot->SetActive(i < used);
            if (i < used) slots.push_back(slot);
        }
    }
    for (size_t i = 0; i < count; ++i) {
        Node* prize = slots[i]->Find("Prize");
        ShowPrize(*prize, page.rewards[i]);
        After(this, untilFirst + static_cast<double>(i) * betweenSlots, [prize] { prize->SetActive(true); });
    }
    After(this, untilFirst + static_cast<double>(count) * betweenSlots,
          [this] { GetItem(CollectButton)->SetActive(true); });
    EventDispatcher::Instance().DispatchEventImmediately(EventEnum::REWARD_POPUP);
}

bool UIPopupRewardController::OnBack() {
    Collect();
    return true;
}

void UIPopupRewardController::Collect() {
    Node* button = GetItem(CollectButton);
    if (!button->IsActive()) return;
    button->SetActive(false);
    if (page.clickGetCall) std::exchange(page.clickGetCall, {})();
    std::vector<FlyObjectManager::Gain> gains;
    for (size_t i = 0; i < slots.size(); ++i) {
        gains.push_back({page.rewards[i], slots[i]->Position()});
        slots[i]->Find("Prize")->SetActive(false);
    }
    // The next window opens when this one has gone and everything has landed, whichever comes last.
    auto next = [left = std::make_shared<int>(2)] {
        if (--*left == 0) CommonRewardManager::Instance().PopupCacheReward();
    };
    FlyObjectManager::Instance().FlyObject(gains, [animEndCall = std::exchange(page.animEndCall, {}), next] {
        EventDispatcher::Instance().DispatchEventImmediately(MergeEvent::MERGE_REWARD_REFRESH);
        if (animEndCall) animEndCall();
        next();
    });
    page.expected.clear();
    AnimCloseWindow(next);
}

void UIPopupRewardController::OnCloseWindow(bool) {
    CurrencyGroupManager::Instance().RecoverCanvasSortOrder();
}

}
