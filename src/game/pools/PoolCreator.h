#pragma once

namespace Game::PoolCreator {

// Creates the pools of ObjectPoolName and of the customers' portraits, so that their copies are not made during play.
// It runs at the end of loading and after each login; pools that exist stay as they are.
void InitPool();

}
