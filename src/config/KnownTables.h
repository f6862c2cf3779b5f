#pragma once
// The rows that were read last from each file or sheet in this run, for the inspector. Rows never die.
#include <string>

#include "framework/Singleton.h"
#include "platform/data/FieldType.h"
#include "platform/data/OrderedMap.h"

namespace Config {

struct KnownTables : Framework::Singleton<KnownTables> {
    struct Rows {
        void* list;  // a std::vector of the rows
        const Platform::FieldType* type;
    };
    Platform::OrderedMap<std::string, Rows> bySource;
};

}
