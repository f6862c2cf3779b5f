#include "events/offers/first/OneTimePackWindow.h"

#include <optional>
#include <utility>

#include "events/offers/first/OneTimePackItem.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "ui/widgets/Countdown.h"

namespace Game {

void OneTimePackWindow::PrivateAwake() {
    // The first reading of the time ends a pack that ran out unseen, so the listener comes first.
    Pack().names.finish.Listen({this, [this] { OnPackFinished(); }});
    Child("Root/TimeGroup")
        .Require<Countdown>()
        ->Run({this, [this] { return SecondsLeft() * 1000; }}, {this, [this] {
                                                                    if (Pack().IsOpen()) OnPackFinished();
                                                                }});
}

// The countdown asks in every frame, but the pack has to search its tables for the answer.
int64_t OneTimePackWindow::SecondsLeft() {
    const int64_t now = Clock::DeviceMs() / 1000;
    if (std::exchange(askedAt, now) != now) secondsLeft = Pack().GetPackCoolTime();
    return secondsLeft;
}

void OneTimePackWindow::OnOpen() {
    const std::optional<PackTerms> terms = Pack().Terms();
    Node& item = Child("Root/RewardItem");
    item.SetActive(terms.has_value());
    if (terms) ItemOn(item).Init(Pack(), *terms);
}

void OneTimePackWindow::OnCloseClicked() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PACK_CLOSE, args.source, AnalyticsName());
    AnimCloseWindow();
}

}
