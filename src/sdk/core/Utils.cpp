#include "sdk/core/Utils.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <ctime>

#include "common/random/Choice.h"
#include "common/time/Calendar.h"
#include "common/time/Dates.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Random.h"
#include "platform/core/Threads.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/scene/Node.h"
#include "sdk/core/RijndaelManager.h"

namespace Sdk {

using Platform::Clock;
using Platform::Preferences;

namespace {

constexpr uint64_t playerIdOffset = 0x2B7E151628AED2A6;

}

void Utils::SaveToLocal(std::string_view key, std::string data) {
    std::string text = RijndaelManager().Encrypt(std::move(data));
    if (text.empty()) return Platform::Log::Error("nothing to save as {0}", key);
    Preferences::SetText(key, std::move(text));
}

std::string Utils::ReadFromLocal(std::string_view key, std::string fallback) {
    if (!Preferences::Has(key)) return fallback;
    if (auto text = RijndaelManager().Decrypt(Preferences::GetText(key))) return *std::move(text);
    Platform::Log::Error("the preference {0} is damaged", key);
    return fallback;
}

int64_t Utils::TotalSeconds() {
    return Platform::RoundHalfEven<int64_t>(static_cast<double>(Clock::DeviceMs()) / 1000);
}
int64_t Utils::TotalMilliseconds() {
    return Clock::DeviceMs();
}

int64_t Utils::GetTomorrowTimestamp() {
    return Game::CommonUtils::GetTomorrowTimestamp(Clock::DeviceMs());
}
bool Utils::IsSameDay(int64_t seconds1, int64_t seconds2) {
    return Game::CommonUtils::GetDayInterval(seconds1, seconds2) == 0;
}

double Utils::Countdown(double unixSeconds) {
    return unixSeconds - static_cast<double>(Clock::DeviceMs()) / 1000;
}

Utils::Date Utils::ParseTime(int64_t seconds) {
    return Game::TimeUtils::GetDateTime(seconds * 1000);
}

int64_t Utils::GetTimeStamp(const Date& date) {
    return Game::TimeUtils::GetTimeStamp(date);
}

std::string Utils::GetDateString() {
    return Platform::FormatDate("M/d/yyyy h:mm:ss tt", Clock::ToLocal(Clock::DeviceMs()));
}

std::string Utils::GetTimeStampDateString(double milliseconds, std::string_view pattern) {
    auto time = Platform::ToWhole<int64_t>(milliseconds);
    // A date is local by the offset of that date; here it is today's.
    time += 1000 * (Clock::ZoneOffsetSeconds(Clock::DeviceMs()) - Clock::ZoneOffsetSeconds(time));
    return Platform::FormatDate(pattern, Clock::ToLocal(time));
}

std::string Utils::GetTimeString(std::string text, int seconds) {
    const struct {
        std::string_view unit, padded;
        int length;  // of the unit in seconds
        int range;   // how many make the next larger one
    } places[] = {{"%d", "%dd", 86400, 0}, {"%h", "%hh", 3600, 24}, {"%m", "%mm", 60, 60}, {"%s", "%ss", 1, 60}};
    // This comes first, or "%m" would take it for minutes.
    const std::string milliseconds = std::to_string(text.find("%s") == text.npos ? seconds * int64_t{1000} : 0);
    for (size_t at; (at = text.find("%ms")) != text.npos;) text.replace(at, 3, milliseconds);
    bool largerNamed = false;
    for (const auto& place : places) {
        int value = seconds / place.length;
        if (largerNamed) value %= place.range;
        bool padded = text.find(place.padded) != text.npos;
        std::string_view name = padded ? place.padded : place.unit;
        largerNamed = false;
        for (size_t at = 0; (at = text.find(name, at)) != text.npos; largerNamed = true) {
            std::string digits = Platform::Format(padded ? "{0:D2}" : "{0}", value);
            text.replace(at, name.size(), digits);
            at += digits.size();
        }
    }
    return text;
}

std::string Utils::PlayerIdToString(uint64_t playerId) {
    char digits[16];
    return {digits, std::to_chars(digits, digits + sizeof digits, playerId + playerIdOffset, 16).ptr};
}

uint64_t Utils::StringToPlayerId(std::string_view text) {
    uint64_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    return error == std::errc() && end == text.data() + text.size() ? value - playerIdOffset : 0;
}

Platform::OrderedMap<std::string, std::string> Utils::ParseQueryString(std::string_view link) {
    Platform::OrderedMap<std::string, std::string> values;
    link.remove_prefix(std::min(link.find('?') + 1, link.size()));  // all of it when there is none
    while (!link.empty()) {
        std::string_view part = link.substr(0, link.find('&'));
        link.remove_prefix(std::min(part.size() + 1, link.size()));
        size_t equals = part.find('=');
        std::string_view name = part.substr(0, equals), value;
        if (equals != part.npos && part.find('=', equals + 1) == part.npos) value = part.substr(equals + 1);
        auto known = std::find_if(values.begin(), values.end(),
                                  [&](const auto& entry) { return Platform::EqualIgnoringCase(entry.key, name); });
        if (known == values.end())
            values[name] = value;
        else
            (known->value += ',') += value;
    }
    return values;
}

int Utils::RandomByWeight(const std::vector<int>& weights) {
    return std::max(Game::IListExtensions::RandomIndexByWeight(weights), 0);
}

int Utils::RandomByWeight(const Platform::OrderedMap<int, int>& idWeights) {
    int sum = 0, last = 0;
    for (const auto& [id, weight] : idWeights) sum += weight, last = id;
    int drawn = Platform::Random::Shared().Int(0, sum);
    for (const auto& [id, weight] : idWeights)
        if ((drawn -= weight) < 0) return id;
    return last;
}

std::vector<int> Utils::GetRandomList(int first, int last) {
    std::vector<int> numbers;
    for (int64_t number = first; number <= last; ++number) numbers.push_back(static_cast<int>(number));
    return Game::IListExtensions::GetRandomElements(numbers, static_cast<int>(numbers.size()));
}

void Utils::GetADIDByPlatformAsync(Platform::Callback<const std::string&, bool, const std::string&> callback) {
    Platform::RunOnMain([callback] {
        const std::string& id = Platform::DeviceFacts::Get().advertisingId;
        callback(id, !id.empty(), id.empty() ? "this device has no advertising id" : "");
    });
}

void Utils::AmendBuildingRotation(Platform::Node& building) {
    Platform::Vec3 angles = building.LocalAngles();
    angles.y = angles.y <= 45 || angles.y > 315 ? 0 : 90 * std::ceil((angles.y - 45) / 90);
    building.SetLocalAngles(angles);
}

}
