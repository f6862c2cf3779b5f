#include "events/kit/views/CounterNames.h"

#include <algorithm>
#include <string>

#include "events/kit/model/TimedEvent.h"
#include "game/merge/screen/MergeMainController.h"
#include "liveops/entries/EntryPile.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Layout.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void CounterNames::Tell(const Node& counter, const TimedEvent& event) {
    constexpr float toEdge = 8;
    const auto* screen = counter.GetInParents<MergeMainController>();
    std::string name;
    if (shown || !screen || !counter.IsActive() || EntryPile::Over(counter) || told->contains(event.Info().key) ||
        GuideSubSystem::Instance().IsShowingGuide() ||
        !LocalizationManager::Instance().TryGetLocalizedString(std::string(event.Info().key) + "_title", name))
        return;
    Node& parent = screen->Child("Root");
    shown = Views::Create("Merge/CounterName", &parent);
    if (!shown) return;
    told->insert(event.Info().key);
    shown->Child<Text>("Text").SetText(name);
    RebuildNow(*shown);

    Rect place = counter.LocalRect(), room = parent.LocalRect();
    Vec3 below = parent.ToLocal(counter.ToWorld({place.Center().x, place.y, 0}));
    float half = shown->Size().x / 2 + toEdge, leftmost = room.x + half;
    shown->SetLocalPosition(
        {std::clamp(below.x, leftmost, std::max(leftmost, room.Right() - half)), below.y - shown->Size().y / 2, 0});
    shown->DestroyAfter(shown->Child<Animator>("").ClipLength("appear"));

    // A new icon may push the counter into the pile.
    constexpr double soon = 0.05;
    Every(shown.Get(), "GoWithCounter", soon, soon,
          [this, counter = Ref<const Node>(&counter), key = event.Info().key] {
              if (counter && !EntryPile::Over(*counter)) return;
              told->erase(key);
              shown->Destroy();
          });
}

}

template class Framework::Singleton<Game::CounterNames>;
