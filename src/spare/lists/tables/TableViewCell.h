#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game::Lists {

enum class TableViewCellLifeCycle { RecycleWhenDisappeared, RecycleWhenReloaded, DestroyWhenDisappeared };

// The base of a TableView's cells. ReuseOrCreateCell sets its fields.
class TableViewCell : public Component {
public:
    std::string reuseIdentifier;  // the queue it returns to
    bool isAutoResize = false;    // the table sets its size
    TableViewCellLifeCycle lifeCycle = TableViewCellLifeCycle::RecycleWhenDisappeared;
};

}
