#include "events/album/windows/UIOpenCardController.h"

#include <cmath>
#include <numbers>

#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void UIOpenCardController::PrivateAwake() {
    BindGoOn("Root/CloseButton", [this] { Start(this, Collect()); });
    Child("Root/CloseButton/Text").SetActive(false);
}

void UIOpenCardController::OnOpen() {
    canGoOn = false;
    Child("Root/CloseButton").SetActive(true);
    LayOutCards();
    Start(this, PlayOpening());
}

void UIOpenCardController::LayOutCards() {
    constexpr size_t mostInRow = 3;
    const auto& cards = args.package.cards;
    slots.clear();
    size_t left = cards.size();
    for (Node* row : CardFace::ShowCopies(Child("Root/RewardGroup/Row"), (left + mostInRow - 1) / mostInRow)) {
        const size_t inRow = std::min(left, mostInRow);
        for (Node* slot : CardFace::ShowCopies(row->Child("Container"), inRow)) slots.push_back(slot);
        left -= inRow;
    }
    for (size_t i = 0; i < slots.size(); ++i) {
        Node& face = slots[i]->Child("Card/Content");
        CardFace::ShowCard(face, cards[i]);
        for (int star = 1; Node* node = face.Find(Format("Star/{0}", star)); ++star)
            node->SetActive(star <= cards[i].Row().Level);
        face.Child("NewFlag").SetActive(args.package.isNew[i]);
        slots[i]->Child("Card").SetActive(false);
    }
}

Routine UIOpenCardController::PlayOpening() {
    constexpr double tornAt = 1.2, untilPop = 0.2, untilNext = 0.3, popLength = 0.4;
    auto& packet = Child<SkeletonView>("Root/Package");
    auto& window = Child<Animator>("");
    if (args.package.row) packet.SetSkin(Format("Card{0}", int{args.package.row->Level}));
    After(this, tornAt, [] { AudioManager::PlaySound(SoundId::SpeedUp); });
    window.Play("appear");
    co_await Seconds(window.CurrentLength());

    for (size_t i = 0; i < slots.size(); ++i) {
        packet.Set(0, "Open", /*loop=*/false);
        packet.Advance(0);
        co_await Seconds(untilPop);
        AudioManager::PlaySound("album-card");
        PopOut(*slots[i]);
        co_await Seconds(untilNext);
    }
    co_await Seconds(popLength - untilNext);

    Child("Root/CloseButton/Text").SetActive(true);
    Child<Animator>("Root/CloseButton/Text").Play("appear");
    window.Play("Collect");
    canGoOn = true;
    if (args.package.row && args.package.row->Id == Config::CardCollectionCardPackage::Tutorial)
        GuideSubSystem::Instance().Trigger(CardPackageClose);
}

void UIOpenCardController::PopOut(Node& slot) {
    constexpr float seconds = 0.4f;
    Node& card = slot.Child("Card");
    card.SetActive(true);
    card.SetPosition(Child("Root/CardBox").Position());
    slot.Child<Animator>("").Play("Open");
    Tween::MoveLocal(card, {}, seconds);
}

// --- Into the album

Routine UIOpenCardController::Collect() {
    constexpr double between = 0.1, afterwards = 0.3;
    Child<Animator>("Root/CloseButton/Text").Play("disappear");
    const Vec3 album = Child("Root/Icon").Position();
    RoutineHandle last;
    for (Node* slot : slots) {
        last = Start(this, FlyIntoAlbum(slot, album));
        co_await Seconds(between);
    }
    co_await Finished(last);
    co_await Seconds(afterwards);
    AnimCloseWindow(args.closed);
}

// The card draws back a little, turns its head to the album and is gone.
Routine UIOpenCardController::FlyIntoAlbum(Ref<Node> slot, Vec3 target) {
    constexpr float backOff = 0.2f, turn = 0.3f, flight = 0.25f, smallScale = 0.5f;
    Node& card = slot->Child("Card");
    const Vec3 away = card.Position() - target;
    const float distance = std::hypot(away.x, away.y);
    slot->Child<Animator>("").Play("RowFly");
    if (distance > 0) Tween::Move(card, card.Position() + Vec3{away.x / distance, away.y / distance, 0}, backOff);
    Tween::Scale(card, smallScale, backOff);
    Tween::Rotate(card, {0, 0, -std::atan2(away.x, away.y) * 180 / std::numbers::pi_v<float>}, turn);
    co_await Seconds(turn);
    Tween::Move(card, target, flight).SetEase(Ease::Linear);
    co_await Seconds(flight);
    card.SetPosition(target);
    co_await NextFrame();
    card.SetActive(false);
}

}
