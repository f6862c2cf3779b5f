#include "platform/time/TweenState.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Guard.h"
#include "platform/time/Tween.h"

namespace Platform::Detail {

namespace {

constexpr double tolerance = 1e-6;  // absorbs the rounding error of summed frame times

std::vector<Callback<>>* collected = nullptr;

void Raise(const Callback<>& call) {
    if (!call) return;
    if (collected)
        collected->push_back(call);
    else
        Guarded("a tween's call", call);
}

}

CallsAfterwards::CallsAfterwards() {
    collected = &calls;
}
CallsAfterwards::~CallsAfterwards() {
    collected = nullptr;
    for (const auto& call : calls) Raise(call);
}

void TweenState::Insert(double at, std::shared_ptr<TweenState> part) {
    if (part->loops < 0) part->loops = 1;
    length = std::max(length, at + part->Span());
    auto place =
        std::upper_bound(parts.begin(), parts.end(), at, [](double time, const Part& p) { return time < p.at; });
    parts.insert(place, {at, std::move(part)});
}

void TweenState::Stop() {
    isStopped = true;
    for (const Part& part : parts) part.line->Stop();
}

void TweenState::Complete() {
    if (!IsOver() && loops >= 0) GoTo(Span());
    Stop();
}

bool TweenState::IsBackwards(int64_t pass) const {
    return loopKind == LoopKind::BackAndForth && pass % 2 == 1;
}

void TweenState::GoTo(double time) {
    if (isStopped || HasLostTarget()) return;
    double run = time - delay;
    if (run < -tolerance) {
        if (where != Where::Before && change) change->Write(0);
        MoveParts(-1);
        where = Where::Before;
        return;
    }
    if (!hasBegun && change) change->Begin();
    hasBegun = true;

    bool atEnd = loops >= 0 && run + tolerance >= length * loops;
    int64_t pass = atEnd ? loops - 1 : length > 0 ? static_cast<int64_t>(run / length) : 0;
    double share = atEnd || length <= 0 ? 1 : run / length - static_cast<double>(pass);
    if (pass != lastPass && !parts.empty()) {
        MoveParts(IsBackwards(lastPass) ? 0 : length);
        if (!IsBackwards(pass)) MoveParts(-1);
    }
    lastPass = pass;
    Apply(IsBackwards(pass) ? 1 - share : share);
    if (isStopped) return;

    bool ends = atEnd && where != Where::After;
    where = atEnd ? Where::After : Where::Within;
    Raise(onStep);
    if (ends && !isStopped) Raise(onEnd);
}

void TweenState::Apply(double share) {
    double eased = share;
    if (!curve.empty())
        eased = Evaluate(curve, static_cast<float>(share));
    else if (ease != Ease::Linear && share > 0 && share < 1)
        eased = Evaluate(ease, static_cast<float>(share));
    if (change) change->Write(static_cast<float>(eased));
    MoveParts(eased * length);
}

void TweenState::MoveParts(double to) {
    bool forwards = to >= position;
    position = to;
    for (size_t i = 0; i < parts.size() && !isStopped; ++i) {
        const Part& part = parts[forwards ? i : parts.size() - 1 - i];
        auto line = part.line;  // its calls may add parts
        double time = to - part.at;
        // Parts whose position is unchanged do not write, because two parts may animate the same property in turn.
        bool rests = line->where == Where::After ? time + tolerance >= line->Span()
                                                 : line->where == Where::Before && time < -tolerance;
        if (!rests) line->GoTo(time);
    }
}

}
