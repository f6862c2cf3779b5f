#pragma once
#include <string_view>

#include "platform/data/FieldType.h"

namespace Config {

// Each piece for the board, and each pack of cards, is a record of its own in the save. One slip in a number of a sheet
// must not make millions of them.
struct RewardLimit {
    static constexpr int MostPieces = 1000;  // of one kind at once; nobody could ever place more

    // Returns false, with a line in the log, if a row of a server's sheet promises more. A column of counts stands
    // right behind the column of its ids.
    static bool IsKept(const void* rows, const Platform::FieldType& type, std::string_view source);
    // Leaves such rows out of lists that do not belong to an event.
    static void Apply(void* rows, const Platform::FieldType& type);
    template <class Rows>  // a Table or a vector
    static void Apply(Rows& rows) {
        Apply(&rows, Platform::fieldType<Rows>);
    }
};

}
