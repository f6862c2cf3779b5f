#include "events/offers/piggy/Game_PigBank.h"

#include <string>

#include "events/offers/OfferEvents.h"
#include "events/offers/piggy/PigBankLook.h"
#include "events/offers/piggy/PigBankModel.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void Game_PigBank::OnBound() {
    const Callback<> refresh{this, [this] {
                                 if (GetNode().IsActive()) UpdateUI();
                             }};
    EventEnum::PIGBANK_VALUE_REFRESH.Listen(refresh);
    EventEnum::PIGBANK_UI_REFRESH.Listen(refresh);
    EventEnum::PIGBANK_PURCHASE_REFRESH.Listen(refresh);
    EventEnum::PIGBANK_INITIMAGE.Listen(refresh);
    EventEnum::PIGBANK_SHOW_BUTTON.Listen(refresh);
}

void Game_PigBank::OnRefresh() {
    const PigBankModel& model = PigBankModel::Instance();
    SetScore("Root/Diamond/DiamondIText", Utils::FormatNumber(model.GetCanCollectValue()));
    Child("Root/Full").SetActive(model.IsFull());
    Child("Root/Button").SetActive(model.IsFull());
    PigBankLook::ShowCurrentPig(Child<Image>("Root/Icon/Icon"), PigBankLook::Picture::Icon);
}

}
