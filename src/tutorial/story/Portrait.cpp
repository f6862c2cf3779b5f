#include "tutorial/story/Portrait.h"

#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"

namespace Game::Portrait {

namespace {

constexpr int IdleTrack = 0, TalkTrack = 1;

}

Node* Create(std::string_view name, Node& parent, std::string_view animation) {
    Node* portrait = Views::Create("PortraitSkeleton/" + std::string(name), &parent);
    if (!portrait) return nullptr;
    portrait->EnsureCreated();
    for (SkeletonView* figure : portrait->GetInChildren<SkeletonView>()) {
        figure->Set(IdleTrack, animation, /*loop=*/true);
        figure->Advance(0);
    }
    return portrait;
}

void Talk(const Node& parent) {
    for (SkeletonView* figure : parent.GetInChildren<SkeletonView>()) figure->Set(TalkTrack, "talk", /*loop=*/false);
}

void Hush(const Node& parent) {
    for (SkeletonView* figure : parent.GetInChildren<SkeletonView>())
        if (SkeletonEntryPtr talk = figure->Current(TalkTrack)) talk->timeScale = 4;  // the gesture ends in a hurry
}

}
