#pragma once
#include "liveops/slots/Aux_ItemBase.h"

namespace Game {

// The side bar's icon of the offer to bind an e-mail address.
class Home_BindEmail : public Aux_ItemBase {
public:
    void OnCreate() override;
    void UpdateUI() override;
    void OnButtonClick() override;
};

}
