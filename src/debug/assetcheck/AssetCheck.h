#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/assets/Bundle.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "sdk/asset/VersionInfo.h"

namespace Game {

// Checks every bundle of the build, in place of the game: it empties the download folder, copies what was shipped,
// downloads all that the server lists, and loads every asset. There is no way back but a restart.
class AssetCheck : public Component {
public:
    static void CheckStart();
    const std::string& LogText() const { return logValue; }

    void OnStart() override;

private:
    enum class Line { Stays, Refreshes };  // A refreshing line replaces the refreshing line before it.

    Routine Check();
    Routine InitVersion();
    Routine CheckInitPackage();
    Routine DownLoadAllAsset();
    Routine CheckAllAsset();
    Routine CheckAsset(std::vector<std::string> bundleNames);
    Routine Bottom();
    void AskForVersion();
    bool Copy(const std::string& bundle, const std::string& md5);
    void CheckObjects(Bundle& bundle, const std::string& bundleName);
    void CheckView(Bundle& bundle, const std::string& name, const std::string& bundleName);

    void Print(const std::string& value, Line line = Line::Stays);
    void Progress(std::string_view pattern, size_t done, size_t total);
    void Fail(const std::string& value);
    void Warning(const std::string& value);
    void Result();

    std::string logValue;
    size_t lastIndex = 0, remainingDownloads = 0;
    bool lastRefreshEndLine = false, fail = false;
    Sdk::VersionInfo localVersion;
    std::optional<Sdk::VersionInfo> remoteVersion;
};

}
