#pragma once
#include "events/kit/views/EventIcon.h"
#include "events/offers/piggy/PigBankLook.h"
#include "events/offers/piggy/PigBankModel.h"
#include "platform/widgets/Image.h"

namespace Game {

// The pig in the side bar at home.
class Home_PigBank : public EventIcon {
    void OnRefresh() override {
        Child("Full").SetActive(PigBankModel::Instance().IsFull());
        PigBankLook::ShowCurrentPig(Child<Image>("Icon"), PigBankLook::Picture::Icon);
    }
};

}
