#pragma once
// Base of tests that play on with a save of an older version. Those in saves/ lie beside the texts of their runs and
// the preferences of their device.
#include <optional>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "platform/data/Files.h"
#include "platform/data/Gzip.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/SaveFile.h"

class OldSave : public GameTest {
protected:
    // Leaves this device as if that version had been played on it last. The game does not run afterwards.
    void LeaveSave(const std::string& version) {
        using namespace Platform;
        StartGame();
        QuitGame();
        const std::optional<std::string> packed = Files::Read(Format("saves/{0}.json.gz", version));
        ASSERT_TRUE(packed && ReadJson(Gunzip(*packed).value_or(""), left));
        Sdk::SaveFile file(Files::DataFolder());
        file.Write({.document = left["save"].As<std::string>(), .localVersion = 1}, nullptr);
        ASSERT_TRUE(file.Wait());
        for (const auto& [key, text] : left["preferences"]) Preferences::SetText(key, text.As<std::string>());
    }

    static void AddRow(Protocol::SGetResActivities& schedule, std::string_view event, const std::string& run) {
        constexpr int64_t hour = 3'600'000;
        Protocol::ResActivity& row = *schedule.add_activities();
        row.set_activity_id(run);
        row.set_activity_type(std::string(Game::EventTrials::Find(event).model->Guid()));
        row.set_start_time(StartTime - 4 * hour);  // every preview is over
        row.set_end_time(StartTime + 100 * hour);
        row.set_reward_end_time(row.end_time());
    }

    Platform::JsonValue left;  // by the old version
};
