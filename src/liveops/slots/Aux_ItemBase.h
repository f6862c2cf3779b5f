#pragma once
// An entry button in a side bar of the home screen. It decides by itself whether it is visible and what a tap opens.
//
//   class Home_PigBank : public Aux_ItemBase {
//   public:
//       void OnCreate() override {
//           Aux_ItemBase::OnCreate();
//           Every(this, "UpdateUI", 0, 1, [this] { UpdateUI(); });
//       }
//       void UpdateUI() override { GetNode().SetActive(PigBankModel::Instance().IsOpened()); }
//       void OnButtonClick() override {
//           UIManager::Open<UIPopupPigBankController>();
//       }
//   };
#include "framework/Game.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "ui/windows/UIWindow.h"

namespace Game {

class Aux_ItemBase : public Component {
public:
    void OnCreate() override;  // binds the button on the entry's own node, if there is one
    virtual void Init(UIWindow* homeWindow) { mainController = homeWindow; }
    virtual void UpdateUI() {}
    virtual void OnButtonClick() {}

protected:
    Ref<Button> button;
    Ref<UIWindow> mainController;  // null for icons that joined a side bar after its start
};

}
