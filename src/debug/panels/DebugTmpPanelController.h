#pragma once
#include <string>

#include "common/view/ScaleTweens.h"
#include "platform/widgets/Text.h"
#include "ui/windows/Window.h"

namespace Game {

struct DebugText {
    std::string text;
    Callback<> CloseAction;  // runs when the close button has closed the window
};

// Shows one long text in a scroll view.
class DebugTmpPanelController : public Window<DebugText> {
public:
    static constexpr auto AssetPath = "Common/DebugTmpPanel";
    static void Open(DebugText text) { UIManager::Open<DebugTmpPanelController>(std::move(text)); }

    void PrivateAwake() override {
        BindClick("CloseBtn", [this] { CloseButtonClick(); });
    }
    void CloseButtonClick() {
        CommonUtils::TweenClose(GetNode(), {this, [this] {
                                                const Callback<> closeAction = args.CloseAction;
                                                CloseNow();
                                                closeAction();
                                            }});
    }

private:
    void OnOpen() override {
        CommonUtils::TweenOpen(GetNode());
        Child<Text>("Root/BaseBoard/Scroll View/Viewport/Content/TestText").SetText(args.text);
    }
};

}
