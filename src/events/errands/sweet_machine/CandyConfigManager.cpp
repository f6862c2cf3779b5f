#include "events/errands/sweet_machine/CandyConfigManager.h"

#include "events/kit/score/EnergyMeter.h"
#include "game/economy/UserData.h"

namespace Config {

void CandyConfigManager::Check(Game::SheetCheck& check) {
    using Game::UserData;
    using Round = CandyRandomGroupConfig;
    using Turn = CandyRandomOutputConfig;
    using Sweet = CandyRewadId;
    check.HasRows(CandyConfigList, CandyRandomGroupConfigList);
    check.AboveZero(CandyConfigList, &CandyConfig::ConsumeNum);
    check.Each(CandyConfigList, &CandyConfig::CreatePrice, "prices above 0",
               [](const Ints& prices) { return !prices.empty() && Game::EnergyMeter::ArePrices(prices); });
    check.Each(CandyRewadIdList, &Sweet::ResId, "a sweet",
               [](int id) { return id >= UserData::Candy1 && id <= UserData::Candy4; });
    check.Entries(CandyRandomOutputConfigList, &Turn::OutputId, SweetsOfTurn, SweetsOfTurn);
    check.Names(CandyRandomOutputConfigList, &Turn::OutputId, CandyRewadIdList);
    check.Entries(CandyRandomGroupConfigList, &Round::OutputId, 1);
    check.Names(CandyRandomGroupConfigList, &Round::OutputId, CandyRandomOutputConfigList);
    for (auto card : {&Round::Card1, &Round::Card2, &Round::Card3, &Round::Card4})
        check.Each(CandyRandomGroupConfigList, card, "a known reward and how often it is paid",
                   [](const Ints& pays) { return pays.size() == 2 && Game::PackRows::AreContents({pays[0]}, {1}); });
}

}
