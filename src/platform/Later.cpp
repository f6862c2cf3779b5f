// Steps of the frame that are being written elsewhere; each line goes when its function is there.
#include "platform/input/Input.h"

namespace Platform {

[[gnu::weak]] void StepRoutines() {}
[[gnu::weak]] void StepFixedRoutines() {}
[[gnu::weak]] void StepEndOfFrame() {}
[[gnu::weak]] void StepTweens() {}
[[gnu::weak]] void Input::Step() {}

}
