#pragma once
// Short names for the sources of this folder. No header includes this file.
#include <string>

#include "sdk/storage/records/Common.h"

namespace Sdk {

// Keeps what is known already.
template <class Saved>
void Fill(Saved& saved, const std::string& text) {
    if (saved.empty() && !text.empty()) saved = text;
}

}
