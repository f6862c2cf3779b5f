#pragma once
// The sheets of any event as the text that a server would send, and changes to it that need no knowledge of the event.
// They are an object with the rows of each sheet.
#include <string>

#include "events/kit/model/SheetCheck.h"
#include "events/kit/model/TimedEvent.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace SheetTexts {

Platform::JsonValue LoadBuiltIn(const Game::TimedEvent& event);
// Returns the name of the first sheet in use that does not begin with these rows, or nothing.
std::string FindOther(const Platform::JsonValue& sheets);

size_t CountInUse(const std::string& source);

std::string ToText(const Platform::JsonValue& sheets);
Platform::JsonValue MultiplyPrizes(const Platform::JsonValue& sheets, int times);
// One number of one row is ten times as high. Without a column, the row is missing.
Platform::JsonValue Slip(const Platform::JsonValue& sheets, const std::string& source, size_t row,
                         const std::string& column);
Platform::JsonValue SetCell(const Platform::JsonValue& sheets, const std::string& source, size_t row,
                            const std::string& column, const Platform::JsonValue& cell);
// One prize of that row is a thing that no table knows.
constexpr int unknownThing = 987'654;
Platform::JsonValue NameUnknownPrize(const Platform::JsonValue& sheets, const std::string& source, size_t row);
bool IsUnknownInUse(const std::string& source);
Platform::JsonValue DropLastRows(Platform::JsonValue sheets);  // of each sheet

// What the event's check says of these sheets, or nothing.
template <class Sheets>
std::string SlipIn(Sheets sheets) {
    return Game::SheetCheck::FindSlip(sheets);
}

// As if the text had never had them.
template <class Row, class Test>
void LoseRows(Config::Table<Row>& sheet, Test isLost) {
    std::vector<Row> rows(sheet.begin(), sheet.end());
    std::erase_if(rows, isLost);
    sheet.Read(Platform::WriteJson(rows));
}

}
