#include "game/merge/model/BoardHooks.h"

namespace Game {

EventBoard& EventBoard::Of(MergeBoardEnum board) {
    static EventBoard fallback;
    const EventBoardRow* row = Registry<EventBoardRow>::Find(&EventBoardRow::board, board);
    return row ? *row->event : fallback;
}

}

template class Framework::Singleton<Game::BoardHooks>;
