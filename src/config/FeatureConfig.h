#pragma once
// The settings of one feature: a few tables ("sheets") in one text. An event brings its text from the server. One that
// lacks a sheet, or cannot be read, changes nothing; the text that ships with the program serves until there is
// another.
//
//   class DailyGiftConfigManager : public FeatureConfig<DailyGiftConfigManager> {
//   public:
//       static constexpr const char* path = "configs/dailygift/dailygift";
//       Table<DailyGiftConfig> DailyGiftConfigList{"dailygiftconfig"};
//       Table<DailyGiftReward> DailyGiftRewardList{"dailygiftreward"};
//   };
//   DailyGiftConfigManager::Instance().InitConfig();
//
// Keys of rows may differ from the fields in letter case.
#include "config/Table.h"
#include "framework/Singleton.h"

namespace Config {

namespace Detail {
bool ReadRemoteSheets(std::string_view json, const char* path, void* sheets, const Platform::FieldType& type);
bool ReadShippedSheets(const char* path, void* sheets, const Platform::FieldType& type);
void NoteSheets(const char* path, void* sheets, const Platform::FieldType& type);  // tells KnownTables of them
}

template <class T>
class FeatureConfig {
public:
    // The sheets are empty until InitConfig, and end with the run.
    static T& Instance() {
        struct Holder : Framework::Singleton<Holder> {
            T sheets;
        };
        return Holder::Instance().sheets;
    }

    bool ConfigFromRemote = false;  // the sheets in use came with the server's text

    // Takes the server's text, or else the shipped one.
    void InitConfig(std::string_view remote = {}) {
        auto isUsable = [](const T&) { return true; };
        if (!TakeRemote(remote, isUsable)) TakeShipped(isUsable);
    }
    // These take a text if it can be read and passes the test; the server's must have every sheet, too. Else they
    // return false, and the sheets in use stay.
    template <class Test>
    bool TakeShipped(Test isUsable) {
        T next;
        if (!Detail::ReadShippedSheets(T::path, &next, Platform::fieldType<T>) || !isUsable(next)) return false;
        Use(std::move(next));
        return true;
    }
    template <class Test>
    bool TakeRemote(std::string_view json, Test isUsable) {
        T next;
        if (!Detail::ReadRemoteSheets(json, T::path, &next, Platform::fieldType<T>) || !isUsable(next)) return false;
        next.ConfigFromRemote = true;
        Use(std::move(next));
        return true;
    }

private:
    void Use(T&& next) {
        static_cast<T&>(*this) = std::move(next);
        Detail::NoteSheets(T::path, static_cast<T*>(this), Platform::fieldType<T>);
    }
};

}
