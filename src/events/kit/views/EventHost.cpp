#include "events/kit/views/EventHost.h"

#include "events/kit/model/EventPopUps.h"
#include "events/kit/views/EventWindow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void EventHost::Say(UIWindow& window, HostLine line) {
    for (EventHost* host : window.GetNode().GetInChildren<EventHost>())
        if (host->GetNode().Parent()->IsActive())
            return host->Say(std::string(EventWindows::EventOfWindow(window).Info().key), line);
}

void EventHost::SayOfSearch(UIWindow& window, std::optional<HostLine> outcome, int toolsLeft) {
    if (outcome && (outcome == HostLine::Found || toolsLeft > 0)) Say(window, *outcome);
    if (toolsLeft < 1) Say(window, HostLine::Gone);
}

void EventHost::Say(const std::string& event, HostLine line) {
    constexpr int lines = 3;
    constexpr double toRead = 4;
    constexpr float small = 0.6f, seconds = 0.2f;
    const bool isSpeaking = silence.IsRunning();
    if (isSpeaking && line == HostLine::None) return;
    isGoneNext = isSpeaking && line == HostLine::Gone;
    if (isGoneNext) return;
    if (!coming) coming = GetNode().IsActiveSelf() ? &Child("Speech") : &GetNode();
    std::string key = event + "_host";
    if (line == HostLine::Hello) {
        coming->SetActive(PopUpDaily(key, [] { return true; }));
        if (!coming->IsActiveSelf()) return;
    } else {
        if (lastSaid == 0) lastSaid = static_cast<int>(APIManager::Now() / 1000 % lines);  // begins with any of them
        lastSaid = lastSaid % lines + 1;
        const char* moment = line == HostLine::Found ? "found" : line == HostLine::None ? "none" : "gone";
        key = Format("{0}_{1}_{2}", event, moment, lastSaid);
    }
    Child<Text>("Speech/Text").SetText(Localized(key));
    coming->SetActive(true);
    Tween::KillOf(coming.Get());
    coming->SetLocalScale({small, small, 1});
    Tween::Scale(*coming, 1, seconds).SetEase(Ease::OutBack).SetTarget(coming.Get());
    silence.Cancel();
    silence = After(this, toRead, [this, event] { isGoneNext ? Say(event, HostLine::Gone) : FallSilent(); });
}

void EventHost::FallSilent() {
    constexpr float seconds = 0.15f;
    Tween::Scale(*coming, 0, seconds).SetTarget(coming.Get()).OnEnd({this, [this] { coming->SetActive(false); }});
}

}
