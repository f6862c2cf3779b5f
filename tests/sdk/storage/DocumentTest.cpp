#include <gtest/gtest.h>

#include <cstring>

#include "ExpectError.h"
#include "platform/core/Log.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/StorageDocument.h"

using namespace Sdk;
using Platform::FieldKind;
using Platform::FieldType;

namespace {

// Gives every field of every record a value of its own, and two entries to each list and map.
class Filler {
public:
    void Fill(void* place, const FieldType& type) {
        ++next;
        switch (type.kind) {
            case FieldKind::Bool: *static_cast<bool*>(place) = true; break;
            case FieldKind::Single: *static_cast<float*>(place) = static_cast<float>(next) / 4; break;
            case FieldKind::Double: *static_cast<double*>(place) = next / 8.0; break;
            case FieldKind::Text: *static_cast<std::string*>(place) = "\"\t" + std::to_string(next); break;
            case FieldKind::Record:
                for (const Platform::FieldInfo& field : type.fields()) Fill(field.In(place), *field.type);
                break;
            case FieldKind::List:
                for (int i = 0; i < 2; ++i) Fill(type.append(place), *type.element);
                break;
            case FieldKind::Map:
                for (int i = 0; i < 2; ++i) {
                    std::string text = std::to_string(next);
                    int64_t number = type.key->kind == FieldKind::UInt64 ? next : -next;
                    const void* key = type.key->kind == FieldKind::Text ? static_cast<const void*>(&text) : &number;
                    Fill(type.place(place, key), *type.element);
                }
                break;
            case FieldKind::Maybe: {
                void* target = type.target(place);
                Fill(target ? target : type.make(place), *type.element);
                break;
            }
            default: std::memcpy(place, &next, type.size);
        }
    }
    int64_t next = 0;
};

}

TEST(StorageDocument, ComesBackWholeFromItsText) {
    StorageDocument document, copy;
    Filler filler;
    filler.Fill(&document, Platform::fieldType<StorageDocument>);
    EXPECT_GT(filler.next, 3000);
    for (const auto& [id, board] : document.game->mergeBoards) board->width = 2, board->height = 1;
    std::string text = Platform::WriteJson(document);
    uint64_t before = storageChanges.localVersion;
    ASSERT_TRUE(copy.FromJson(text, "a test"));
    EXPECT_EQ(storageChanges.localVersion, before);
    EXPECT_TRUE(Platform::SameFields(document, copy));
    EXPECT_EQ(Platform::WriteJson(copy), text);
}

TEST(StorageDocument, IsWrittenInTheFormThatServersKnow) {
    StorageDocument document;
    document.common->playerId = 18446744073709551615u;
    document.home->payMaxAmount = 3;
    document.home->bag.Set(-1, 5);
    std::string text = Platform::WriteJson(document);
    EXPECT_TRUE(text.starts_with(R"({"StorageCommon":{"playerId":18446744073709551615,"deviceId":"","email":"")"))
        << text.substr(0, 99);
    size_t at = 0;
    for (const char* piece : {R"("playedAt":{}},"StorageHome":{"currency":{},"exp":0,)",
                              R"("payMaxAmount":3.0,"bag":{"-1":5},)", R"(},"StorageGame":{"mergeBoards":{},)",
                              R"(},"StorageOrder":{"onlyId":0,)", R"(},"StorageDecoration":{"worldMap":{},)"}) {
        at = text.find(piece, at);
        EXPECT_NE(at, text.npos) << piece;
    }
}

TEST(StorageDocument, OldSavesKeepDefaultsForNewFieldsAndNewOnesWhatIsUnknown) {
    ExpectError("StorageHome.level");
    StorageDocument document;
    document.common->locale = "de";
    ASSERT_TRUE(document.FromJson(R"({"StorageHome":{"new":[1],"level":7,"guide":null},"Other":{"a":2}})", "a test"));
    EXPECT_EQ(document.home->level, 7);
    EXPECT_EQ(document.common->locale, "de");
    std::string text = Platform::WriteJson(document), whole;
    text.replace(text.find("},\"StorageGame\""), 1, R"(,"new":[1]})");
    document.AppendTo(whole);
    EXPECT_EQ(whole, text.replace(text.size() - 1, 1, R"(,"Other":{"a":2}})"));
    Platform::Log::SetEcho(Platform::Log::Level::Silent);
    EXPECT_FALSE(document.FromJson(R"({"StorageHome":{"level":"x"}})", "a test"));
    Platform::Log::SetEcho(Platform::Log::Level::Warning);
}
