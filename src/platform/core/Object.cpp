#include "platform/core/Object.h"

#include <stdexcept>

namespace Platform::Detail {

void ThrowNothing() {
    throw std::logic_error("it used something that is gone or was never there");
}

}
