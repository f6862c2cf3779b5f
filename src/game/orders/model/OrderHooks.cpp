#include "game/orders/model/OrderHooks.h"

template class Framework::Singleton<Game::OrderHooks>;
