#pragma once
#include "platform/assets/Assets.h"
#include "platform/data/Json.h"

namespace Sdk {

// A record of build settings among the assets: read when first asked for, and again while it is missing.
template <class Record>
Record& Settings(const char* path) {
    static Record record;
    static bool isRead = false;
    if (!isRead) {
        auto file = Platform::Assets::Load<Platform::TextAsset>(path);
        isRead = file && Platform::ReadJson(file->text, record, {.source = path});
    }
    return record;
}

}
