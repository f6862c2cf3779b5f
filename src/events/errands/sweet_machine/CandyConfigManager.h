#pragma once
#include <array>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

struct CandyConfig {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<Ints> CreatePrice{"CreatePrice"};  // energy for a heart
    Field<Ints> CreateRound{"CreateRound"};  // how many hearts must have come before each of these prices holds
    Field<int> ConsumeNum{"ConsumeNum"};     // hearts for a turn
};

// What a round holds.
struct CandyRandomGroupConfig {
    Field<int> Id{"Id"};
    Field<Ints> OutputId{"OutputId"};  // each falls out once
    Field<int> GroupId{"GroupId"};
    // What a full card pays, and how often in a round.
    Field<Ints> Card1{"Card1"};
    Field<Ints> Card2{"Card2"};
    Field<Ints> Card3{"Card3"};
    Field<Ints> Card4{"Card4"};

    std::array<const Ints*, 4> Cards() const { return {&Card1, &Card2, &Card3, &Card4}; }
};

// What falls out at one turn.
struct CandyRandomOutputConfig {
    Field<int> Id{"Id"};
    Field<Ints> OutputId{"OutputId"};  // three sweets
};

struct CandyRewadId {
    Field<int> Id{"Id"};  // of a sweet, from 1 to 4
    Field<int> ResId{"ResId"};
};

class CandyConfigManager : public FeatureConfig<CandyConfigManager> {
public:
    static constexpr const char* path = "Configs/Candy/candy";
    static constexpr int SweetsOfTurn = 3, SweetsOfCard = 3;

    Table<CandyConfig> CandyConfigList{"candyconfig"};
    Table<CandyRandomGroupConfig> CandyRandomGroupConfigList{"candyrandomgroupconfig"};
    Table<CandyRandomOutputConfig> CandyRandomOutputConfigList{"candyrandomoutputconfig"};
    Table<CandyRewadId> CandyRewadIdList{"candyrewadid"};

    void Check(Game::SheetCheck& check);
};

}
