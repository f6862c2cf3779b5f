#pragma once
#include "framework/Singleton.h"
#include "platform/assets/Assets.h"
#include "platform/data/Json.h"

namespace Sdk {

// Reads a record of build settings from the shipped files. No download can replace it.
template <class Record>
bool ReadSettings(const char* path, Record& record) {
    auto file = Platform::Assets::Load<Platform::TextAsset>(path);
    return file && Platform::ReadJson(file->text, record, {.source = path});
}

template <class Record>
struct SettingsOfRun : Framework::Singleton<SettingsOfRun<Record>> {
    Record record;
    bool isRead = false;
};

// Returns this run's record of that type. It is read on first use, and again while it is missing.
template <class Record>
Record& Settings(const char* path) {
    auto& settings = SettingsOfRun<Record>::Instance();
    if (!settings.isRead) settings.isRead = ReadSettings(path, settings.record);
    return settings.record;
}

}
