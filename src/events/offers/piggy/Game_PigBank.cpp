#include "events/offers/piggy/Game_PigBank.h"

#include <string>

#include "events/offers/piggy/PigBankLook.h"
#include "events/offers/piggy/PigBankModel.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void Game_PigBank::OnBound() {
    using namespace EventEnum;
    for (const Event<>& event :
         {PIGBANK_VALUE_REFRESH, PIGBANK_UI_REFRESH, PIGBANK_PURCHASE_REFRESH, PIGBANK_INITIMAGE, PIGBANK_SHOW_BUTTON})
        event.Listen({this, [this] {
                          if (GetNode().IsActive()) UpdateUI();
                      }});
}

void Game_PigBank::OnRefresh() {
    const PigBankModel& model = PigBankModel::Instance();
    Child<Text>("Root/Diamond/DiamondIText").SetText(std::to_string(model.GetCanCollectValue()));
    Child("Root/Full").SetActive(model.IsFull());
    Child("Root/Button").SetActive(model.IsFull());
    PigBankLook::ShowCurrentPig(Child<Image>("Root/Icon/Icon"), PigBankLook::Picture::Icon);
}

}
