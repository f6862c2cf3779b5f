#pragma once
// The player's level. Experience only piles up; a level is gained when the level-up window opens and calls LevelUp.
#include "framework/Game.h"
#include "framework/Manager.h"
#include "framework/OrderedCallbacks.h"

namespace Config {
struct TableLevel;
}

namespace Game {

enum class LevelRaisedOrder { AdShop, Orders, Bag, Other };

class ExperenceModel : public Manager<ExperenceModel> {
public:
    static void CorrectLv();  // stores the level 1 in a save that has none yet
    int GetLevel() const;
    int GetExp() const;
    void AddExp(int exp);  // tells nobody; UserData::AddRes is the usual way
    bool IsMaxLevel() const;
    static const Config::TableLevel* GetCurrentLevelConfigByLevel(int level);
    const Config::TableLevel* GetCurrentLevelConfig() const { return GetCurrentLevelConfigByLevel(GetLevel()); }
    int GetCurrentLevelTotalExp() const;  // to leave the level; -1 at the top
    float GetPercentExp() const;          // above 1 while a level-up waits, 0 at the top

    bool IsCanLevelUp() const;
    void LevelUp();
    OrderedCallbacks<LevelRaisedOrder, int /*newLevel*/> levelRaised;
};

}

extern template class Framework::Manager<Game::ExperenceModel>;
