#pragma once
// The named options of FlyObjectManager's flights. Times are seconds and offsets are world units.
#include <optional>

#include "framework/Game.h"
#include "platform/time/Ease.h"
#include "services/audio/SoundId.h"

namespace Game {

// A copy of a view grows at its start and then follows a curve.
struct CopyFlight {
    bool showEffect = false;  // adds a trail
    float time = 0.5f;
    float delayTime = 0;
    float scale = 0.9f;
    float controlX = 0.3f, controlY = -0.3f;  // the curve's control point, measured from the start
    bool randomStartPos = true;
    bool doScale = true;  // false: the copy has `scale` from the start
    Ease ease = Ease::InQuart;
    bool changeParent = true;  // false: the copy flies under the original's parent, not above all windows
    float startScale = 0;
    float scaleTime = 0.3f;
    bool append = true;     // false: the copy grows while it flies
    bool addToward = true;  // bends the curve toward the destination right after the control point
};

// A copy of a view rises, curves to its destination and then takes the scale 1.
struct UpStraightFlight {
    bool showEffect = false;
    float flyTime = 0.5f, uptime = 0.5f;
    float delayTime = 0;
    float controlX = 0, controlY = 0.6f;  // how far it rises
    float scale = 1;
};

// The icon of an item or resource flies in a straight line.
struct IconFlight {
    float delay = 0;
    float time = 0.5f;
    bool showEffect = false;  // adds a trail
    float srcScale = 1, destScale = 0.5f;
    bool showBgEffect = false;  // adds a glow behind the icon
    Ease ease = Ease::InCubic;
};

// A won item shows itself for a moment before it leaves.
inline constexpr IconFlight prizeFlight{
    .delay = 0.8f, .time = 0.8f, .showEffect = true, .destScale = 0.7f, .showBgEffect = true};

// Up to six icons fly one after another.
struct CurrencyFlight {
    float time = 0.5f;
    bool showNum = false;  // only flights to a bar show the floating number
    bool showEffect = false;
    float delayTime = 0.3f;  // between the starts of two icons
};

// What a purchase, a sale or a gift looks like.
inline constexpr CurrencyFlight payoutFlight{.time = 0.8f, .showNum = true, .showEffect = true, .delayTime = 0.15f};

struct StarsOptions {
    bool playAudio = true;
    int resourceId = -1;                    // chooses the sound
    std::optional<SoundId> specialSoundId;  // plays instead of the resource's sound
};

}
