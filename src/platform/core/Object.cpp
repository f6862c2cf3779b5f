/*
 * Manages the control block through which weak references learn that their object is gone.
 */
#include "platform/core/Object.h"

#include <stdexcept>

namespace Platform {

Object::~Object() {
    EndLife();
}

Detail::Life* Object::BeginLife() const {
    // The count starts at 1 for the object itself.
    return life = new Detail::Life{const_cast<Object*>(this), 1, 0};
}

void Object::EndLife() {
    if (!life) return;
    life->object = nullptr;
    // Refs that remain keep the block, and the last one deletes it.
    if (--life->uses == 0) delete life;
    life = nullptr;
}

void Detail::ThrowNothing() {
    throw std::logic_error("it used something that is gone or was never there");
}

}
