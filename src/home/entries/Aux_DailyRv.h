#pragma once
#include <optional>

#include "liveops/slots/Aux_ItemBase.h"

namespace Game {

// The entry of the daily video shop.
class Aux_DailyRv : public Aux_ItemBase {
public:
    void OnCreate() override;
    void UpdateUI() override;
    void OnButtonClick() override;

private:
    std::optional<bool> showModel;  // which of the two icons is shown
};

}
