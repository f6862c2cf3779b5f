/*
 * Keeps preferences as text in one map shared by the whole program. Open loads it from a JSON
 * file; setters change only memory and raise a flag; Flush hands a snapshot to a worker, which
 * writes the file. Typed getters parse the text again and use the fallback if that fails.
 */
#include "platform/data/Preferences.h"

#include <atomic>
#include <mutex>
#include <vector>

#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/OrderedMap.h"

namespace Platform {

namespace {

struct State {
    std::string path;
    OrderedMap<std::string, std::string> values;
    std::atomic<bool> changed = false;
    uint64_t flushes = 0;

    std::mutex writing;
    uint64_t written = 0;  // the newest flush on disk
};

// Never destroyed: a worker may still write while the program ends.
State& Get() {
    static auto* state = new State;
    return *state;
}

}

void Preferences::Open(std::string path) {
    // Lets pending writes finish before the path changes and the file is read.
    WaitForWorkers();
    State& state = Get();
    state.path = std::move(path);
    state.values.Clear();
    state.changed = false;
    constexpr uint64_t largest = 16 << 20;  // bytes
    std::optional<std::string> text = Files::Read(state.path, largest);
    if (text ? ReadJson(*text, state.values, {.source = state.path}) : !Files::IsUseless(state.path, largest)) return;
    // A failed read may have stored some values already.
    state.values.Clear();
    Files::PutAside(state.path);
}

bool Preferences::Has(std::string_view key) {
    return Get().values.Has(key);
}
std::string Preferences::GetText(std::string_view key, std::string fallback) {
    return Get().values.Get(key, std::move(fallback));
}
int Preferences::GetInt(std::string_view key, int fallback) {
    return ParseNumber<int>(GetText(key)).value_or(fallback);
}
float Preferences::GetFloat(std::string_view key, float fallback) {
    return ParseNumber<float>(GetText(key)).value_or(fallback);
}

void Preferences::SetText(std::string_view key, std::string value) {
    std::string* old = Get().values.Find(key);
    // An unchanged value causes no write at the next Flush.
    if (old && *old == value) return;
    Get().values[key] = std::move(value);
    Get().changed = true;
}
void Preferences::SetInt(std::string_view key, int value) {
    SetText(key, std::to_string(value));
}
void Preferences::SetFloat(std::string_view key, float value) {
    SetText(key, NumberText(value));
}

void Preferences::Delete(std::string_view key) {
    if (Get().values.Remove(key)) Get().changed = true;
}
void Preferences::DeleteAll(std::string_view prefix) {
    // Collects the keys first, as removing entries would disturb the loop over the map.
    std::vector<std::string> keys;
    for (const auto& [key, value] : Get().values)
        if (key.starts_with(prefix)) keys.push_back(key);
    for (const std::string& key : keys) Delete(key);
}

void Preferences::Flush() {
    State& state = Get();
    if (state.path.empty() || !state.changed.exchange(false)) return;
    // The text is made here, before the worker starts, so the worker never reads the map.
    RunOnWorker([&state, path = state.path, text = WriteJson(state.values), number = ++state.flushes] {
        std::lock_guard lock(state.writing);
        // Workers may finish out of order: once flush 2 is on disk, flush 1 must not overwrite it.
        if (number < state.written) return;  // another worker was quicker with a newer one
        if (Files::Write(path, text) == Files::Result::Done)
            state.written = number;
        else
            state.changed = true;  // the next flush tries again
    });
}

}
