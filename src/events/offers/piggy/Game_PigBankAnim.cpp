#include "events/offers/piggy/Game_PigBankAnim.h"

#include <string>

#include "events/offers/OfferEvents.h"
#include "events/offers/piggy/PigBankLook.h"
#include "events/offers/piggy/PigBankModel.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/view/PlayAnimation.h"

namespace Game {

void Game_PigBankAnim::OnCreate() {
    auto whileShown = [this](const auto& event, void (Game_PigBankAnim::*handler)()) {
        event.Listen(Callback<>{this, [this, handler] {
                                    if (GetNode().IsActive()) (this->*handler)();
                                }});
    };
    whileShown(EventEnum::PIGBANK_SHOW_BUTTON, &Game_PigBankAnim::PigBankShowButton);
    whileShown(EventEnum::PIGBANK_VALUE_REFRESH, &Game_PigBankAnim::PlayPigBankAnim);
    whileShown(EventEnum::PIGBANK_UI_REFRESH, &Game_PigBankAnim::PlayPigBankAnim);
    whileShown(EventEnum::PIGBANK_PURCHASE_REFRESH, &Game_PigBankAnim::UpdatePigBankImage);
    whileShown(EventEnum::PIGBANK_INITIMAGE, &Game_PigBankAnim::UpdatePigBankImage);
}

void Game_PigBankAnim::UpdatePigBankImage() {
    const PigBankModel& model = PigBankModel::Instance();
    if (!model.IsOnOffer()) return;
    Child("Full").SetActive(model.IsFull());
    PigBankLook::ShowCurrentPig(Child<Image>("PigIcon"), PigBankLook::Picture::Icon);
}

void Game_PigBankAnim::PigBankShowButton() {
    number.Stop();
    UpdatePigBankImage();
    Play("appear");
}

void Game_PigBankAnim::PlayPigBankAnim() {
    number.Stop();
    std::string gain = "+" + Utils::FormatNumber(PigBankModel::Instance().GetCollectValue());
    Child<Text>("TextGroup/Label").SetText(PigBankLook::UnlessFull(gain));
    Play("shake");
    number = Start(
        this, CommonUtils::PlayAnimation(&Child<Animator>("TextGroup"), "appear", "", [this] { Play("disappear"); }));
}

void Game_PigBankAnim::Play(const char* state) {
    if (auto* animator = GetNode().Get<Animator>()) animator->Play(state);
}

}
