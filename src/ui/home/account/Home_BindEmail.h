#pragma once
#include "events/core/slots/Aux_ItemBase.h"
#include "framework/Singleton.h"

namespace Game {

// The side bar's icon of the offer to bind an e-mail address.
class Home_BindEmail : public Aux_ItemBase {
public:
    void OnCreate() override;
    void UpdateUI() override;
    void OnButtonClick() override;
};

// Puts that icon into the right side bar once the offer has begun.
class DynamicEntry_BindEmail : public Singleton<DynamicEntry_BindEmail> {
public:
    static constexpr const char *Key = "Dc_HomeBindEmail", *_entryPath = "Prefabs/Home/DynamicHome_BindEmail";

    static bool CanCreateEntry();
    void Watch();

private:
    void CreateIfDue();

    Ref<Home_BindEmail> icon;
};

}
