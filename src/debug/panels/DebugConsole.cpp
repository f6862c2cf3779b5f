#include "debug/panels/DebugConsole.h"

#include "debug/panels/OptionsPage.h"
#include "platform/draw/DrawList.h"
#include "platform/scene/Screen.h"

namespace Game {

namespace {

// A thin bar that is easier to hit than it looks. It needs no font and causes no redraws.
class ConsoleTrigger : public Drawable, public ClickReceiver {
public:
    void OnCreate() override { catchesTouches = true; }
    bool Covers(Vec2 local) const override { return Rect{-60, Top() - 26, 120, 26}.Contains(local); }
    void Draw(DrawList& list) override {
        list.AddRect({-42, Top() - 12, 84, 10}, {0, 0, 0, 0.35f});
        list.AddRect({-40, Top() - 10, 80, 6}, {1, 1, 1, 0.8f});
    }
    void OnClick(PointerEvent&) override { DebugConsole::SetOpen(true); }

private:
    static float Top() { return Screen::SafeArea().Top() / Screen::PixelsPerUnit() - Screen::CanvasSize().y / 2; }
};

}

void DebugConsole::ShowTrigger() {
    if (!Node::Root().Find("DebugTrigger"))
        ImGuiPanel::CreateCanvas("DebugTrigger", ImGuiPanel::Depth::Trigger).Attach<ConsoleTrigger>();
}

bool DebugConsole::IsOpen() {
    return OptionsPage::instance && OptionsPage::instance->IsShown();
}

void DebugConsole::SetOpen(bool isOpen) {
    Ref<OptionsPage>& page = OptionsPage::instance;
    if (!page && isOpen)
        page = ImGuiPanel::CreateCanvas("DebugConsole", ImGuiPanel::Depth::Console).Attach<OptionsPage>();
    if (page) page->GetNode().SetActive(isOpen);
}

}
