#pragma once

namespace Game {

class SimplePlayer;

// Waits for the cleaning window and plays its level to the end: taps what is offered and wipes in rows.
void PlayCleaningLevel(SimplePlayer& player);

}
