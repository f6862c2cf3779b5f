#include "events/melon/MelonChainWindow.h"

#include <algorithm>

#include "events/melon/MelonPopups.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Slider.h"
#include "services/audio/AudioManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

void MelonChainWindow::PrivateAwake() {
    MelonWindow::PrivateAwake();
    Child<Slider>(std::string(Chain) + "/Slider").SetMax(static_cast<float>(LevelCount() - 1));
}

std::string MelonChainWindow::LevelNode(int level) {
    return Format("{0}/IconGroup/{1}", Chain, level);
}

int MelonChainWindow::LevelCount() const {
    int count = 0;
    while (FindObj(LevelNode(count + 1))) ++count;
    return count;
}

void MelonChainWindow::ShowChain() {
    int grown = Event().Common().maxUnlockLevel;
    Child<Slider>(std::string(Chain) + "/Slider").SetValue(static_cast<float>(std::max(grown - 1, 0)));
    for (int level = 1; level <= LevelCount(); ++level) {
        Child(LevelNode(level) + "/Icon").SetActive(level <= grown);
        Child(LevelNode(level) + "/Gift").SetActive(Event().BringsPrize(level));
    }
    Child(std::string(Chain) + "/Prize/Won").SetActive(grown >= LevelCount());
}

Routine MelonChainWindow::GrowChain(int level) {
    constexpr float seconds = 0.5f;
    constexpr double starsSeconds = 2;
    if (level == 1) {  // a seed moves nothing
        ShowChain();
        co_return;
    }
    Tween::Value(Child<Slider>(std::string(Chain) + "/Slider"), static_cast<float>(level - 1), seconds)
        .SetEase(Ease::Linear);
    co_await Seconds(seconds);
    ShowChain();
    Node* icon = FindObj(LevelNode(level) + "/Icon");
    Node* stars = icon ? Views::TryCreate(Event().Edition().Folder() + "VFX_Hint_Stars_002", icon) : nullptr;
    if (!stars) co_return;
    AudioManager::PlaySound(SoundId::RewardArrives);
    After(stars, starsSeconds, [stars] { stars->Destroy(); });
}

void MelonChainWindow::Tell(const MelonNews& found) {
    untold.push_back(found);
    if (!telling.IsRunning()) telling = Start(this, TellNews());
}

Routine MelonChainWindow::TellNews() {
    constexpr int firstOwnWindow = 4;
    constexpr double mergeSeconds = 0.3;
    Busy busy = StayOpen();
    co_await Seconds(mergeSeconds);
    while (!untold.empty()) {
        MelonNews found = std::move(untold.front());
        untold.pop_front();
        if (found.newLevel > 0) co_await GrowChain(found.newLevel);
        if (found.newLevel >= firstOwnWindow) {
            Ref<UIWindow> window = UIManager::OpenAt<UISummerWatermelonRewardController>(
                Event().Edition().windows.newLevel, {.rewards = {{found.itemId, 1}}, .then = {}});
            while (window && window->IsWindowOpened()) co_await NextFrame();
        }
        if (found.prize) {
            if (found.newLevel == 0) co_await Seconds(Event().Edition().smallPrizeAfter);
            isPrizeSeen = false;
            found.prize->Show({this, [this] { isPrizeSeen = true; }});
            while (!isPrizeSeen) co_await NextFrame();
        }
        if (found.newLevel > 1) EventHost::Say(*this, HostLine::Found);  // a seed is no find, and 0 no new melon
        if (untold.empty()) co_await TellMore();
    }
    busy.reset();
    RefreshBasket();
    CheckLessons();
}

}
