#pragma once
// The settings of one feature: a few tables ("sheets") in one text. An event brings its text from the server; when that
// lacks a sheet, or cannot be read, all sheets come from the text that ships with the program.
//
//   class DailyGiftConfigManager : public FeatureConfig<DailyGiftConfigManager> {
//   public:
//       static constexpr const char* path = "configs/dailygift/dailygift";
//       Table<DailyGiftConfig> DailyGiftConfigList{"dailygiftconfig"};
//       Table<DailyGiftReward> DailyGiftRewardList{"dailygiftreward"};
//   };
//   DailyGiftConfigManager::Instance().InitConfig(textFromServer);
//
// Keys of rows may differ from the fields in letter case.
#include "config/Table.h"
#include "framework/Singleton.h"

namespace Config {

namespace Detail {
bool ReadRemoteSheets(std::string_view json, const char* path, void* sheets, const Platform::FieldType& type);
bool ReadShippedSheets(const char* path, void* sheets, const Platform::FieldType& type);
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

    // Either all sheets are replaced or none.
    void InitConfig(std::string_view remote = {}) {
        T next, shipped;
        next.ConfigFromRemote = Detail::ReadRemoteSheets(remote, T::path, &next, Platform::fieldType<T>);
        if (next.ConfigFromRemote)
            static_cast<T&>(*this) = std::move(next);
        else if (Detail::ReadShippedSheets(T::path, &shipped, Platform::fieldType<T>))
            static_cast<T&>(*this) = std::move(shipped);
    }
};

}
