#include "ui/widgets/Replay.h"

#include "platform/effects/Particles.h"
#include "platform/scene/Node.h"

namespace Game {

void Replay(Node& node) {
    node.SetActive(false);
    node.SetActive(true);
    if (auto* effect = node.Get<Particles>()) effect->playsOnce = true;
}

}
