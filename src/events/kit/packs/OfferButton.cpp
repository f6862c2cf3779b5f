#include "events/kit/packs/OfferButton.h"

#include <string>

#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

constexpr const char* faceOfState[] = {"ButtonFinish", "Button", "ButtonLock"};

void PopFrom(Node& node, float scale) {
    constexpr float seconds = 0.3f;
    Tween::KillOf(&node);
    node.SetLocalScale(scale);
    Tween::Scale(node, 1, seconds).SetEase(Ease::OutBack);
}

}

void OfferButton::OnCreate() {
    Child<Button>("Button").clicked.Add({this, [this] { clicked(); }});
    Child<Button>("ButtonLock").clicked.Add({this, &OfferButton::RefuseClick});
}

void OfferButton::Show(State state, int shopId) {
    std::string label = shopId == Free ? Localized("button_free") : StoreModel::Instance().GetPrice(shopId);
    Child<Text>("Button/Text").SetText(label);
    Child<Text>("ButtonLock/Text").SetText(label);

    const char* face = faceOfState[static_cast<int>(state)];
    for (const char* each : faceOfState) Child(each).SetActive(each == face);
    if (shownFace && shownFace != face) PopFrom(Child(face), 0.6f);
    shownFace = face;
}

OfferButton::State OfferButton::StateOfStep(int index, int current) {
    return index < current ? State::Taken : index == current ? State::Open : State::Locked;
}

void OfferButton::RefuseClick() {
    PopFrom(Child("ButtonLock/Padlock"), 1.5f);
    clickedLocked();
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::OfferButton>();
