#pragma once
// Counts what analytics is told and uploads the counters after each finished order. It then asks the server how likely
// the player is to leave, and reports the answer as a game event. The counters stay on this device, outside the save.
#include <optional>
#include <string>

#include "services/analytics/CReportStats.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

class CReportManager : public Manager<CReportManager> {
public:
    void InitStats();
    const CReportStats& Stats() const { return stats; }

    // Counting.
    void ReportMergeEvent(const GameBIManager::MergeEventArgs& args);
    void ReportItemChangeEvent(int resId, int64_t amount, int64_t current, const ItemChangeReasonArgs& reasonArgs);
    void ReportGameEvent(Protocol::GameEventType type, const std::string& data1, const std::string& data2);
    void ResetStats() { stats.Reset(); }

    // The prediction service.
    std::string ExportStatsJson();
    void ReportPredictionEvent();
    void GetPredictionResult(const std::string& predictionType);

    // Keeping the counters over a restart.
    void OnStatsChanged() { statsDirty = true; }
    void SaveStatsToLocal();
    void LoadStatsFromLocal();
    void ClearStatsLocal();
    void OnAppPauseOrQuit() { SaveStatsToLocal(); }

    void InitImmediately() override;

private:
    void OnReportSuccess(const CReportStats& sent);
    void OnReportEnded();

    CReportStats stats;
    std::optional<uint64_t> countedPlayer;  // none before the counters are read
    int resets = 0;                         // how often the counters began anew for another player
    bool statsDirty = false;
    bool isReporting = false, isReportDue = false;  // one report is under way at a time, so nothing is sent twice
};

}
