#pragma once
#include "liveops/slots/Aux_ItemBase.h"

namespace Game {

// The entry that sells the removal of ads, until the player has bought it. It makes way for a pack that does the same.
// The home view attaches it.
class Aux_RemoveAds : public Aux_ItemBase {
public:
    void OnCreate() override;
    void Init(UIWindow* homeWindow) override;
    void UpdateUI() override;
    void OnButtonClick() override;
};

}
