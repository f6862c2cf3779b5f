#pragma once
// A set of named animation states, each with a clip. An animator plays the first state whenever it is shown.
// Controllers are defined in assets/animations/*.xml and referenced from views: <image animation="Popup">.
//
//   <animation>
//     <state name="appear" next="idle">
//       <track scale="0, 1.1 at 0.16, 1 at 0.24 InOutQuad" alpha="0, 1 at 0.1"/>
//       <track node="Root/Ribbon" shift="0 40, 0 0 at 0.3 OutBack"/>
//       <call name="OnAnimationFinished" at="0.24"/>
//     </state>
//     <state name="idle" loops="yes" length="2"> ... </state>
//   </animation>
//
// A track animates the node at its path, or the animator's own node if it has none. Keys are separated by commas and
// give the values, the time in seconds and the easing towards the key (OutQuad by default). A state lasts until its
// last key or call unless it has a `length`, and then holds its last pose.
//
//   place  x y     where it is, from its anchor      size    width height
//   shift  x y     from where it belongs             alpha   of it and all below it
//   angle  degrees   turn  x y z degrees             color   #RRGGBB or #RRGGBBAA, of its picture or text
//   scale  both, or x y                              fill    0 to 1
//   active yes or no                                 sprite  by name; these two jump from key to key
//
// Skeleton views use the same format. A <skin name="gold"> holds single-key tracks that change the figure's look.
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/Clip.h"
#include "platform/assets/Asset.h"
#include "platform/draw/Texture.h"

namespace Platform {

struct AnimationController {
    std::vector<Clip> states, skins;
    const Clip* Find(std::string_view state) const;  // null if there is no such state
};
using AnimationControllerPtr = std::shared_ptr<const AnimationController>;
template <>
inline constexpr AssetKind KindOf<AnimationController> = AssetKind::Controller;

// Never returns null: errors are reported and the faulty element is skipped.
std::shared_ptr<AnimationController> ReadController(
    std::string_view xml, const std::function<SpritePtr(const std::string& name)>& findSprite,
    const std::function<void(int line, const std::string& what)>& complain);

// Registers the loader for controllers. Views::Begin calls it.
void BeginAnimations();
AnimationControllerPtr FindController(std::string_view name);  // logs and returns null if it is missing

}
