#include "events/errands/post_round/UIDayloopMainController.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "events/errands/post_round/DayLoopModel.h"
#include "events/kit/views/PrizeList.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"

namespace Game {

namespace {

constexpr const char* help = "Root/IconCountButton/Help";
constexpr const char* gates = "Root/RewardGroup";

}

void UIDayloopMainController::PrivateAwake() {
    BindClick("Root/IconCountButton/TipsBtn", [this] { ShowHelp(true); });
    BindClick(std::string(help) + "/HideHelp", [this] { ShowHelp(false); });
}

// Lila says it in place of her other words.
void UIDayloopMainController::ShowHelp(bool isShown) {
    Child(help).SetActive(isShown);
    Child("Root/Host/Speech").SetActive(!isShown);
}

void UIDayloopMainController::OnOpen() {
    auto& model = Owner<DayLoopModel>();
    for (auto& [id, prize] : model.PayReached()) prizes.emplace(id, std::move(prize));
    ShowHelp(args.showsHelp);
    Child<Text>("Root/IconCountButton/Text").SetText(Format("{0:N0}", model.GetTotoalScore()));

    auto& list = Child<PrizeList>(gates);
    list.dress = {this, &UIDayloopMainController::DressGate};
    list.reached = {this, &UIDayloopMainController::PassGate};
    const int seen = model.Storage().animStage;
    model.Storage().animStage = model.GetTotoalScore();
    const RewardTrack track = model.Track();
    if (!track.Steps().empty()) lastGate = track.Steps().back().id;
    list.Show(track, seen);
    if (seen == model.GetTotoalScore()) return Arrive();
    Start(this, Ride());
}

Routine UIDayloopMainController::Ride() {
    constexpr double beforeRide = 0.5;
    Busy busy = StayOpen();
    co_await Seconds(beforeRide);
    Task<> arrived;
    const auto seconds = static_cast<float>(std::max<size_t>(prizes.size(), 1));  // one for each gate on her way
    Child<PrizeList>(gates).MoveTo(Owner<DayLoopModel>().GetTotoalScore(), Completing(arrived), seconds);
    co_await arrived;
    busy.reset();
    Arrive();
}

void UIDayloopMainController::DressGate(const RewardTrack::Step& gate, Node& row) const {
    const bool isTaken = Child<PrizeList>(gates).StateOf(gate) == PrizeState::Taken;
    for (Node* slot : row.Child("Rewards").Children())
        if (Node* done = slot->Find("Done")) done->SetActive(isTaken);
}

// The last one shows its prize in a window of its own.
void UIDayloopMainController::PassGate(const RewardTrack::Step& gate) {
    auto prize = prizes.find(gate.id);
    if (prize == prizes.end() || gate.id == lastGate) return;
    Node* row = Child<PrizeList>(gates).RowOf(gate.id);
    prize->second.FlyFrom(row ? row->Child("Rewards").Position() : Child(gates).Position());
    prizes.erase(prize);
}

// Gates that new sheets have moved behind her show their prizes together with the last one's.
void UIDayloopMainController::Arrive() {
    std::optional<PaidPrize> left;
    for (const auto& [id, prize] : std::exchange(prizes, {}))
        if (left)
            left->Add(prize);
        else
            left = prize;
    if (left) left->Show();
}

}
