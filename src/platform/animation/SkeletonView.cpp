#include "platform/animation/SkeletonView.h"

#include <cmath>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

bool GoesRound(const SkeletonEntry& entry) {
    return entry.loops && entry.end > entry.start;
}

// Wraps or clamps the time of an entry that has run past either end.
double AfterPass(const SkeletonEntry& entry, bool backwards) {
    if (!GoesRound(entry)) return backwards ? entry.start : entry.end;
    double beyond = std::max(0., backwards ? entry.start - entry.time : entry.time - entry.end);
    double rest = std::fmod(beyond, entry.end - entry.start);
    return backwards ? entry.end - rest : entry.start + rest;
}

}

SkeletonView::SkeletonView(const SkeletonView& other)
    : Component(other),
      startAnimation(other.startAnimation),
      startLoops(other.startLoops),
      startsByItself(other.startsByItself),
      timeScale(other.timeScale),
      mixTime(other.mixTime),
      data(other.data) {
    for (const auto& track : other.tracks) tracks.push_back(track ? std::make_shared<Track>(track->player) : nullptr);
}

void SkeletonView::OnCreate() {
    if (startsByItself) Initialize();
}

void SkeletonView::Initialize() {
    ClearAll();
    if (startAnimation.empty()) return;
    Set(0, startAnimation, startLoops);
    Advance(0);
}

float SkeletonView::Duration(std::string_view animation) const {
    const Clip* clip = Find(animation);
    return clip ? clip->length : 0;
}

SkeletonEntryPtr SkeletonView::Set(int number, std::string_view animation, bool loop) {
    size_t place = static_cast<size_t>(std::max(number, 0));
    if (tracks.size() <= place) tracks.resize(place + 1);
    auto track = std::make_shared<Track>(tracks[place] ? tracks[place]->player : ClipPlayer());
    track->clip = Find(animation);
    track->entry = std::make_shared<SkeletonEntry>();
    track->entry->name = animation;
    track->entry->loops = loop;
    track->entry->end = Duration(animation);
    track->begunIn = Clock::FrameNumber();
    if (tracks[place] && tracks[place]->entry) track->fade = mixTime;
    if (track->clip)
        track->player.Begin(GetNode(), *track->clip);
    else
        Log::Warning("{0} has no animation {1}", GetNode().Path(), animation);
    tracks[place] = track;
    return track->entry;
}

SkeletonEntryPtr SkeletonView::Current(int number) const {
    size_t place = static_cast<size_t>(number);
    return place < tracks.size() && tracks[place] ? tracks[place]->entry : nullptr;
}

void SkeletonView::Clear(int number) {
    if (!Current(number)) return;
    auto& track = tracks[static_cast<size_t>(number)];
    track = std::make_shared<Track>(track->player);
}

void SkeletonView::ClearAll() {
    for (int i = 0; i < std::ssize(tracks); ++i) Clear(i);
}

void SkeletonView::OnFrame() {
    Advance(Clock::FrameTime());
}

void SkeletonView::Advance(double seconds) {
    for (size_t i = 0; i < tracks.size(); ++i)
        if (auto track = tracks[i]; track && track->entry) Advance(*track, seconds * timeScale);
}

void SkeletonView::Advance(Track& track, double seconds) {
    SkeletonEntryPtr entry = track.entry;
    auto pose = [&track] {
        float share = track.played < track.fade ? static_cast<float>(track.played / track.fade) : 1;
        if (track.clip) track.player.Pose(track.entry->time, share);
    };
    if (entry->isComplete && !GoesRound(*entry)) {
        if (track.played >= track.fade) return;
        track.played += seconds;  // A clip that is shorter than its fade goes on fading in.
        return pose();
    }
    bool backwards = entry->timeScale < 0;
    if (!track.hasBegun) {
        if (backwards && entry->time <= entry->start) entry->time = entry->end;
        track.heard = entry->time - frameTolerance;
        track.hasBegun = true;
    }
    // An entry only shows its first pose in the frame it was set, because the caller may not be listening yet.
    bool isNew = track.begunIn == Clock::FrameNumber();
    if (!isNew) entry->time += seconds * entry->timeScale, track.played += seconds;

    std::vector<std::string> due;
    if (track.clip && !backwards)
        due = track.clip->CallsBetween(track.heard, entry->time + frameTolerance, entry->loops);
    bool passes = !isNew && (backwards ? entry->time - frameTolerance <= entry->start
                                       : entry->time + frameTolerance >= entry->end);
    if (passes) {
        entry->time = AfterPass(*entry, backwards);
        entry->isComplete = true;
    }
    track.heard = entry->time + frameTolerance;
    pose();

    for (const std::string& name : due) entry->called.Raise(name);
    if (!passes) return;
    entry->completed.Raise(*entry);
    completed.Raise(*entry);
}

bool SkeletonView::SetSkin(std::string_view name) {
    if (data)
        for (const Clip& skin : data->skins)
            if (skin.name == name) {
                ClipPlayer player;
                player.Begin(GetNode(), skin);
                player.Pose(0);
                return true;
            }
    Log::Warning("{0} has no skin {1}", GetNode().Path(), name);
    return false;
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::SkeletonView>();
