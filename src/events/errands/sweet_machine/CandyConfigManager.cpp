#include "events/errands/sweet_machine/CandyConfigManager.h"

#include <algorithm>
#include <map>
#include <vector>

#include "config/SheetRules.h"
#include "events/kit/packs/PackRows.h"
#include "events/kit/score/EnergyMeter.h"
#include "game/economy/UserData.h"
#include "platform/data/Json.h"

namespace Config {

namespace {

using Game::EnergyMeter;
using Game::UserData;
constexpr int kinds = UserData::Candy4 - UserData::Candy1 + 1;

bool IsSweet(const CandyRewadId& sweet) {
    return sweet.Id >= 1 && sweet.Id <= kinds && sweet.ResId >= UserData::Candy1 && sweet.ResId <= UserData::Candy4;
}

bool HasPrices(const CandyConfig& row) {
    return row.ConsumeNum > 0 && !row.CreatePrice.empty() &&
           std::ranges::all_of(row.CreatePrice, [](int price) { return price > 0; });
}

bool PaysKnownPrize(const Ints& card) {
    return card.size() == 2 && Game::PackRows::AreContents({card[0]}, {1});
}

bool HasCards(const CandyRandomGroupConfig& round) {
    return !round.OutputId.empty() &&
           std::ranges::all_of(round.Cards(), [](const Ints* card) { return PaysKnownPrize(*card); });
}

// A card whose prize this version does not know pays what its round gives most often.
bool ReplaceUnknownPrizes(CandyRandomGroupConfig& round) {
    const Ints* commonest = nullptr;
    for (const Ints* card : round.Cards())
        if (PaysKnownPrize(*card) && (!commonest || card->back() > commonest->back())) commonest = card;
    if (!commonest) return false;
    const int prize = commonest->front();
    bool isMended = false;
    for (auto* card : {&round.Card1, &round.Card2, &round.Card3, &round.Card4}) {
        if (card->size() != 2 || PaysKnownPrize(*card)) continue;
        *card = Ints{prize, card->back()};
        isMended = true;
    }
    return isMended;
}

}

bool CandyConfigManager::DropBadRows() {
    CandyRewadIdList.Keep(IsSweet);
    RestoreSweets();
    CandyRandomOutputConfigList.Keep([this](const CandyRandomOutputConfig& turn) {
        return turn.OutputId.size() == SweetsOfTurn &&
               std::ranges::all_of(turn.OutputId, [this](int id) { return CandyRewadIdList.Find(id) != nullptr; });
    });
    Mend(CandyRandomGroupConfigList, ReplaceUnknownPrizes);
    const bool hasRounds = CandyRandomGroupConfigList.Keep(HasCards);
    RestoreTurns();
    Mend(CandyConfigList,
         [](CandyConfig& row) { return EnergyMeter::DropFreePrices(row.CreateRound, row.CreatePrice); });
    return hasRounds && KeepSettings(*this, &CandyConfigManager::CandyConfigList, HasPrices);
}

// All four are known, so one that is missing is the one that no row names.
void CandyConfigManager::RestoreSweets() {
    std::vector<CandyRewadId> sweets(CandyRewadIdList.begin(), CandyRewadIdList.end());
    for (int id = 1; id <= kinds; ++id) {
        if (CandyRewadIdList.Find(id)) continue;
        int resource = UserData::Candy1;
        auto isTaken = [&resource](const CandyRewadId& sweet) { return sweet.ResId == resource; };
        while (resource < UserData::Candy4 && std::ranges::any_of(sweets, isTaken)) ++resource;
        CandyRewadId& sweet = sweets.emplace_back();
        sweet.Id = id;
        sweet.ResId = resource;
    }
    if (sweets.size() > CandyRewadIdList.Count()) CandyRewadIdList.Read(Platform::WriteJson(sweets));
}

// A turn that is missing brings what the cards of its round would lack.
void CandyConfigManager::RestoreTurns() {
    std::vector<CandyRandomOutputConfig> turns(CandyRandomOutputConfigList.begin(), CandyRandomOutputConfigList.end());
    auto find = [&turns](int id) {
        return std::ranges::find(turns, id, [](const CandyRandomOutputConfig& turn) { return int{turn.Id}; });
    };
    for (const CandyRandomGroupConfig& round : CandyRandomGroupConfigList) {
        std::map<int, int64_t> lacking;  // by sweet
        for (const CandyRewadId& sweet : CandyRewadIdList)
            lacking[sweet.Id] =
                int64_t{SweetsOfCard} * round.Cards()[static_cast<size_t>(sweet.ResId - UserData::Candy1)]->at(1);
        for (int id : round.OutputId)
            if (auto turn = find(id); turn != turns.end())
                for (int sweet : turn->OutputId) --lacking[sweet];
        for (int id : round.OutputId) {
            if (find(id) != turns.end()) continue;
            CandyRandomOutputConfig& turn = turns.emplace_back();
            turn.Id = id;
            while (turn.OutputId.size() < SweetsOfTurn) {
                auto& [sweet, count] =
                    *std::ranges::max_element(lacking, {}, [](const auto& each) { return each.second; });
                turn.OutputId.push_back(sweet);
                --count;
            }
        }
    }
    if (turns.size() > CandyRandomOutputConfigList.Count())
        CandyRandomOutputConfigList.Read(Platform::WriteJson(turns));
}

}
