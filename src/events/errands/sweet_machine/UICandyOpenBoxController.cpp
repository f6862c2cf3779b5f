#include "events/errands/sweet_machine/UICandyOpenBoxController.h"

#include "common/events/EventEnum.h"
#include "events/kit/views/PrizeBox.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"

namespace Game {

void UICandyOpenBoxController::PrivateAwake() {
    BindGoOn("Root/ButtonClose", [this] { Collect(); });
}

void UICandyOpenBoxController::OnOpen() {
    constexpr double opening = 1;
    ShowLook(Child("Root/BoxGroup/Content"), args.look);
    const Node& row = Child("Root/RewardGroup/UIOpenBoxReward2");
    for (size_t i = 0; i < args.sweets.size(); ++i)
        row.Child<Image>(Format("Item{0}/Icon", i)).SetSprite(UserData::GetResourceIcon(args.sweets[i]));
    AudioManager::PlaySound(SoundId::CandyPrizes);
    EventEnum::REWARD_POPUP.Raise();
    After(this, opening, [this] {
        canGoOn = true;
        AudioManager::PlaySound(SoundId::CandyLast);
    });
}

void UICandyOpenBoxController::Collect() {
    constexpr float sizeHere = 1.4f, sizeOnCard = 0.4f;
    Child<Animator>("").Play(UIAnimationConst::DisAppear);
    AudioManager::PlaySound(SoundId::CandyFly);
    flying = args.sweets.size();
    for (size_t i = 0; i < args.sweets.size(); ++i) {
        Node& sweet = Child(Format("Root/RewardGroup/UIOpenBoxReward2/Item{0}", i));
        sweet.SetActive(false);
        if (i >= args.places.size() || !args.places[i]) {
            Land(i);
            continue;
        }
        FlyObjectManager::Instance().FlyObject(args.sweets[i], sweet.Position(), *args.places[i],
                                               {.showEffect = true, .srcScale = sizeHere, .destScale = sizeOnCard},
                                               {this, [this, i] { Land(i); }});
    }
}

void UICandyOpenBoxController::Land(size_t sweet) {
    if (sweet < args.places.size() && args.places[sweet]) args.places[sweet]->Child("Icon").SetActive(true);
    if (--flying > 0) return;
    Callback<> landed = args.landed;
    CloseNow();
    landed();
}

}
