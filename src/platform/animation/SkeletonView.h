#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/AnimationController.h"
#include "platform/animation/ClipPlayer.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Platform {

// One animation playing on a skeleton view. Times are in animation seconds.
struct SkeletonEntry {
    std::string name;
    double time = 0;
    float start = 0, end = 0;
    float timeScale = 1;  // negative: from the end backwards
    bool loops = false;
    bool isComplete = false;                  // has run through once
    CallbackList<SkeletonEntry&> completed;   // after each pass
    CallbackList<const std::string&> called;  // the calls written in the animation
};
using SkeletonEntryPtr = std::shared_ptr<SkeletonEntry>;

// An animated figure whose parts are child nodes, driven by a controller. Several tracks can play at once, and higher
// tracks override lower ones. It pauses while hidden.
//
//   view->Set(0, "appear", false)->completed.Add({this, &Tool::OnAppeared});
//
// A missing animation completes on the next frame, so callers that wait for it never hang.
class SkeletonView : public Component {
public:
    SkeletonView() = default;
    SkeletonView(const SkeletonView& other);

    const AnimationControllerPtr& Data() const { return data; }
    void SetData(AnimationControllerPtr value) { data = std::move(value); }
    std::string startAnimation;
    bool startLoops = true;
    bool startsByItself = true;  // else Initialize does it
    void Initialize();           // clears everything and plays the starting animation

    // restarts the animation; never returns null
    SkeletonEntryPtr Set(int track, std::string_view animation, bool loop);
    SkeletonEntryPtr Current(int track) const;  // null for an empty track; a finished entry stays
    void Clear(int track);
    void ClearAll();
    void Advance(double seconds);  // 0 shows the first pose

    const Clip* Find(std::string_view animation) const { return data ? data->Find(animation) : nullptr; }
    float Duration(std::string_view animation) const;  // 0 if it is missing
    bool SetSkin(std::string_view name);

    float timeScale = 1;
    float mixTime = 0.1f;                    // cross-fade time between animations
    CallbackList<SkeletonEntry&> completed;  // of all tracks

    void OnCreate() override;
    void OnFrame() override;

private:
    struct Track {
        explicit Track(const ClipPlayer& before) : player(before) {}
        SkeletonEntryPtr entry;  // null for an empty track, which only knows by how much it has shifted nodes
        const Clip* clip = nullptr;
        ClipPlayer player;
        double played = 0, fade = 0;  // seconds since it began, and how long it fades in
        double heard = 0;             // events up to this time have fired
        bool hasBegun = false;
        int64_t begunIn = 0;  // frame
    };
    void Advance(Track& track, double seconds);

    AnimationControllerPtr data;
    std::vector<std::shared_ptr<Track>> tracks;  // null for those that were never used
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::SkeletonView>();
