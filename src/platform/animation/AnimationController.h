#pragma once
// What an animator can play: named states, each with its clip. The first one is played whenever the animator shows.
// Controllers are written in assets/animations/*.xml, and views name them: <image animation="Popup">.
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
// A track is for one node, by its path below the animated one; without a path it is that one itself. Keys stand between
// commas: values, then the second, then how the way there runs (OutQuad when not said). A state is as long as its last
// key or call unless `length` says otherwise; its last pose stays.
//
//   place  x y     where it is, from its anchor      size    width height
//   shift  x y     from where it belongs             alpha   of it and all below it
//   angle  degrees   turn  x y z degrees             color   #RRGGBB or #RRGGBBAA, of its picture or text
//   scale  both, or x y                              fill    0 to 1
//   active yes or no                                 sprite  by name; these two jump from key to key
//
// Skeleton views use the same files. <skin name="gold"> holds tracks of one key each, which dress the figure.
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
    const Clip* Find(std::string_view state) const;  // exact name, or none
};
using AnimationControllerPtr = std::shared_ptr<const AnimationController>;
template <>
inline constexpr AssetKind KindOf<AnimationController> = AssetKind::Controller;

// Never none: what is wrong is reported and left out.
std::shared_ptr<AnimationController> ReadController(
    std::string_view xml, const std::function<SpritePtr(const std::string& name)>& findSprite,
    const std::function<void(int line, const std::string& what)>& complain);

// At start-up: controllers come out of bundles from now on. Views do it.
void BeginAnimations();
AnimationControllerPtr FindController(std::string_view name);  // none, with a log line, when there is none

}
