#include "debug/look/LookTour.h"

#include "platform/input/Pointer.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"

namespace Game {

namespace {

// A cell whose item follows the finger. Over an empty cell it settles there, else it flies back.
class LooseCell : public Component, public DragReceiver {
public:
    bool TakesDrag() const override { return GetNode().ChildCount() > 0; }
    void OnBeginDrag(PointerEvent&) override {
        item = GetNode().Child(0);
        item->Require<Canvas>()->SetOrder(10);  // above its neighbours
    }
    void OnDrag(PointerEvent& event) override {
        if (item) item->SetPosition(ScreenToWorld(event.position));
    }
    void OnEndDrag(PointerEvent& event) override {
        if (!item) return;
        for (Node* cell : GetNode().Parent()->Children())
            if (cell->Get<LooseCell>() && cell->ChildCount() == 0 && RectContainsScreenPoint(*cell, event.position)) item->SetParent(cell, Keep::World);
        Tween::MoveAnchored(*item, {}, 0.12f).OnEnd([item = item] {
            if (item) item->Get<Canvas>()->Remove();
        });
    }

private:
    Ref<Node> item;
};

}

void LookTour::Go(const char* name) {
    ClosePopUp();
    if (screen) screen->Destroy();
    Node* view = Views::Create(std::string("Look/") + name, &GetNode());
    screen = view;
    if (!view) return;
    view->SetName(name);
    Link(*view, "Home", &LookTour::GoHome);
    Link(*view, "Play", &LookTour::GoBoard);
    Link(*view, "Shop", &LookTour::GoShop);
    Link(*view, "Close", &LookTour::GoHome);
    Link(*view, "Bag", &LookTour::OpenPopUp);
    Link(*view, "TopBar/Gem/ButtonAdd", &LookTour::GoShop);
    Node* cells = view->Find("Field/Board/Cells");
    if (!cells) return;
    for (Node* cell : cells->Children()) {
        if (cell->Get<Image>()) continue;  // locked, or wanted by an order
        cell->Attach<Image>()->drawsNothing = true;
        cell->Attach<LooseCell>();
    }
}

void LookTour::Link(Node& view, const char* path, void (LookTour::*call)()) {
    Node* node = view.Find(path);
    Button* button = node ? node->Get<Button>() : nullptr;
    if (button) button->clicked.Add({this, call});
}

void LookTour::OpenPopUp() {
    if (popUp) return;
    Node* view = Views::Create("Look/PopUp", &GetNode());
    popUp = view;
    if (!view) return;
    view->SetName("PopUp");
    Link(*view, "Window/Close", &LookTour::ClosePopUp);
    Link(*view, "Window/Buy", &LookTour::ClosePopUp);
    Node& window = *view->Find("Window");
    window.SetLocalScale(0);
    Sequence().Append(Tween::Scale(window, 1.1f, 0.16f)).Append(Tween::Scale(window, 1, 0.08f));
    view->Require<CanvasGroup>()->SetAlpha(0);
    Tween::Fade(*view, 1, 0.16f);
}

void LookTour::ClosePopUp() {
    if (!popUp) return;
    Node& closing = *popUp;
    popUp = nullptr;
    Tween::Scale(*closing.Find("Window"), 0.9f, 0.12f);
    Tween::Fade(closing, 0, 0.12f).OnEnd([view = Ref<Node>(&closing)] {
        if (view) view->Destroy();
    });
}

}
