#include "events/errands/sweet_machine/CandyConfigManager.h"

#include "game/economy/UserData.h"

namespace Config {

void CandyConfigManager::Check(Game::SheetCheck& check) {
    using Game::UserData;
    using Round = CandyRandomGroupConfig;
    using Turn = CandyRandomOutputConfig;
    using Sweet = CandyRewadId;
    check.HasRows(CandyConfigList, CandyRandomGroupConfigList);
    check.AboveZero(CandyConfigList, &CandyConfig::ConsumeNum, &CandyConfig::CreatePrice);
    check.Entries(CandyConfigList, &CandyConfig::CreatePrice, 1);
    check.Pairs(CandyConfigList, &CandyConfig::CreatePrice, &CandyConfig::CreateRound);
    check.Each(CandyRewadIdList, &Sweet::ResId, "a sweet",
               [](int id) { return id >= UserData::Candy1 && id <= UserData::Candy4; });
    check.Entries(CandyRandomOutputConfigList, &Turn::OutputId, SweetsOfTurn, SweetsOfTurn);
    check.Names(CandyRandomOutputConfigList, &Turn::OutputId, CandyRewadIdList);
    check.Entries(CandyRandomGroupConfigList, &Round::OutputId, 1);
    check.Names(CandyRandomGroupConfigList, &Round::OutputId, CandyRandomOutputConfigList);
    for (auto card : {&Round::Card1, &Round::Card2, &Round::Card3, &Round::Card4})
        check.Each(CandyRandomGroupConfigList, card, "a known reward and how often it is paid",
                   [](const Ints& pays) { return pays.size() == 2 && Game::PackRows::IsKnown(pays[0]); });
}

}
