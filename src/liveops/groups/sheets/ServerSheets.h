#pragma once
// The server's copy of one set of sheets. It is asked for and cached under the resource root version, so a new release
// starts from its own built-in sheets.
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

struct ServerSheets {
    const char* routePrefix;
    const char* cacheKeyPrefix;

    std::string Route() const;
    // Calls back only for an answer that is not empty and differs from the cached copy.
    void Request(const Object* owner, Callback<const std::string&> onNewText) const;

    bool IsCached() const;
    std::string ReadCache() const;  // empty when it is missing or damaged
    void WriteCache(const std::string& text) const;

private:
    std::string CacheKey() const;
};

inline constexpr ServerSheets AdServerSheets{"UserGroup_Ad_", "AdConfigMangerConfigKey"};
inline constexpr ServerSheets AdLocalServerSheets{"UserGroup_AdLocal_", "AdLocalConfigHandleConfigKey"};

}
