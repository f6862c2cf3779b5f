#pragma once
// What play scripts read of the player's things, and where the cells of the board in front are.
#include <string>

#include "framework/Game.h"
#include "platform/data/JsonValue.h"

namespace Platform {
class Node;
}

namespace Game::ScriptGame {

Node* FindCell(int index);

// Gives the player what a script needs: "energy 50", "coins 100", "gems 9", "level 4", "item 11003" into the reward
// queue, "cell 31=11003" onto the board, where 31=-1 clears the cell; "bubble 31" puts a bubble around what lies there,
// "rest 31" makes a producer run dry. False when it is something else.
bool Set(const std::string& name, const std::string& value);

JsonValue ReadBoard(const std::string&);       // the filled cells
JsonValue ReadCell(const std::string& index);  // the item there, -1 without one
JsonValue ReadQueue(const std::string&);       // of rewards
JsonValue ReadBag(const std::string&);
JsonValue ReadCoins(const std::string&);
JsonValue ReadGems(const std::string&);
JsonValue ReadEnergy(const std::string&);
JsonValue ReadExp(const std::string&);
JsonValue ReadLevel(const std::string&);

}
