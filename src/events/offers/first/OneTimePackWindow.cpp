#include "events/offers/first/OneTimePackWindow.h"

#include <optional>

#include "events/offers/first/OneTimePackItem.h"
#include "platform/scene/Node.h"
#include "protocol/EventNames.h"
#include "services/analytics/GameBIManager.h"
#include "ui/widgets/Countdown.h"

namespace Game {

void OneTimePackWindow::PrivateAwake() {
    // The first reading of the time ends a pack that ran out unseen, so the listener comes first.
    Pack().names.finish.Listen({this, [this] { OnPackFinished(); }});
    Child("Root/TimeGroup").Require<Countdown>()->Run({this, [this] { return Pack().GetPackCoolTime() * 1000; }});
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
