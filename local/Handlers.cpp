#include "local/Game.h"

// Declares `void AddFooHandlers(Game&)` and calls it.
#define HANDLERS(AddFunction) \
    void AddFunction(Game&);  \
    AddFunction(game)

namespace Local {

// One line for each file of routes. Git merges this file by keeping the lines of both sides, so put nothing else here.
void AddHandlers(Game& game) {
    HANDLERS(AddAccountHandlers);
    HANDLERS(AddInviteHandlers);
    HANDLERS(AddProfileHandlers);
    HANDLERS(AddMailHandlers);
    HANDLERS(AddCouponHandlers);
    HANDLERS(AddPaymentHandlers);
    HANDLERS(AddBoardHandlers);
    HANDLERS(AddLiveHandlers);
    HANDLERS(AddScheduleHandlers);
}

}
