#include "liveops/schedule/ScheduleJson.h"

#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "protocol/activity.pb.h"

namespace Game {

using Platform::JsonValue;

std::string WriteScheduleJson(const Protocol::SGetResActivities& schedule) {
    JsonValue rows(JsonValue::Kind::List), root;
    for (const Protocol::ResActivity& run : schedule.activities()) {
        JsonValue row, files(JsonValue::Kind::List);
        for (const std::string& file : run.resource_path()) files.Add(file);
        row.Set("ActivityId", run.activity_id());
        row.Set("ActivityType", run.activity_type());
        row.Set("StartTime", run.start_time());
        row.Set("EndTime", run.end_time());
        row.Set("RewardEndTime", run.reward_end_time());
        row.Set("Config", run.config());
        row.Set("ManualEnd", run.manual_end());
        row.Set("ResourcePath", std::move(files));
        row.Set("ActivitySubType", run.activity_sub_type());
        row.Set("ActivityMode", static_cast<int>(run.activity_mode()));
        row.Set("UserData", run.user_data());
        row.Set("IsTest", run.is_test());
        rows.Add(std::move(row));
    }
    root.Set("Activities", std::move(rows));
    return Platform::WriteJson(root);
}

bool ReadScheduleJson(std::string_view json, Protocol::SGetResActivities& schedule) {
    JsonValue root;
    if (!Platform::ReadJson(json, root, {.source = "the schedule of events"}) || !root.IsObject()) return false;

    Protocol::SGetResActivities read;
    bool hasNullText = false;
    for (const auto& member : root["Activities"]) {
        const JsonValue& row = member.value;
        auto text = [&](std::string_view key) {
            hasNullText |= row.Has(key) && row[key].IsNull();
            return row[key].As<std::string>();
        };
        Protocol::ResActivity& run = *read.add_activities();
        run.set_activity_id(text("ActivityId"));
        run.set_activity_type(text("ActivityType"));
        run.set_start_time(row["StartTime"].As<uint64_t>());
        run.set_end_time(row["EndTime"].As<uint64_t>());
        run.set_reward_end_time(row["RewardEndTime"].As<uint64_t>());
        run.set_config(text("Config"));
        run.set_manual_end(row["ManualEnd"].As<bool>());
        for (const auto& file : row["ResourcePath"]) {
            hasNullText |= file.value.IsNull();
            run.add_resource_path(file.value.As<std::string>());
        }
        run.set_activity_sub_type(text("ActivitySubType"));
        run.set_activity_mode(static_cast<Protocol::ActivityMode>(row["ActivityMode"].As<int>()));
        run.set_user_data(text("UserData"));
        run.set_is_test(row["IsTest"].As<bool>());
    }
    if (hasNullText) return false;
    schedule = std::move(read);
    return true;
}

}
