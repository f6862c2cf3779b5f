// Steps of the frame that are being written elsewhere; each line goes when its function is there.
#include "platform/input/HitTest.h"

namespace Platform {

[[gnu::weak]] void StepTweens() {}
[[gnu::weak]] std::vector<Hit> HitAll(Vec2) { return {}; }
[[gnu::weak]] Hit HitTop(Vec2) { return {}; }
[[gnu::weak]] Hit HitWidget(Vec2) { return {}; }

}
