#pragma once
#include <string>
#include <vector>

#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "ui/windows/Window.h"

namespace Game {

struct DebugCaptions {
    std::vector<std::string> types;
};

// A window with one button for each caption. The buttons do nothing yet, so the second list and its fields stay hidden.
class UIDebugPanelController : public Window<DebugCaptions> {
public:
    static constexpr auto Path = "Common/UIDebugPanel";

    void PrivateAwake() override {
        Child("ButtonList/Scroll View2").SetActive(false);
        Child<Text>("Console/Text").SetText("");
        BindClick("ButtonClose", [this] { CloseNow(); });
    }

private:
    // Buttons are reused in place, and only the surplus is destroyed.
    void OnOpen() override {
        const Node& model = Child("ButtonList/Scroll View1/Viewport/Content/Button");
        while (level1Buttons.size() < args.types.size()) level1Buttons.push_back(Node::Copy(model, model.Parent()));
        for (; level1Buttons.size() > args.types.size(); level1Buttons.pop_back()) level1Buttons.back()->Destroy();
        for (size_t i = 0; i < level1Buttons.size(); ++i) {
            level1Buttons[i]->SetActive(true);
            level1Buttons[i]->Child<Button>("").SetInteractable(false);
            level1Buttons[i]->Child<Text>("Text").SetText(args.types[i]);
        }
    }

    std::vector<Ref<Node>> level1Buttons;
};

}
