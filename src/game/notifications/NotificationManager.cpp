#include "game/notifications/NotificationManager.h"

#include "config/Table.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ProfileTables.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/EnergyModel.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "services/device/MobileNotificationManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

constexpr int tableReminders = 4, energyReminderId = 5, producerReminderId = 6, firstDailyId = 10, dailyReminders = 30;
constexpr int beehiveLine = 604;

void Remind(int id, int64_t delayMs, std::string_view textKey) {
    MobileNotificationManager::Instance().SendNotification(id, delayMs, Localized(NotificationManager::APP_NAME_KEY),
                                                           Localized(textKey), {.color = 0xff4444ff});
}

void RemindEveryNoon() {
    constexpr int64_t secondsPerDay = 86'400;
    int64_t untilNoon = secondsPerDay / 2 - Clock::DeviceMs() / 1000 % secondsPerDay;
    for (int day = 0; day < dailyReminders; ++day)
        if (int64_t seconds = untilNoon + day * secondsPerDay; seconds > 0)
            Remind(firstDailyId + day, seconds * 1000, "Notification_text_4");
}

}

void NotificationManager::ClearNotifications() {
    Log::Info("Clearing Local Notifications");
    MobileNotificationManager::Instance().ClearScheduledNotifications();
    MobileNotificationManager::Instance().ClearDisplayedNotifications();
}

void NotificationManager::RegistLocalNotifications() {
    ClearNotifications();
    const auto& rows = Config::GlobalConfigManager::GetNotificationConfigs();
    if (std::distance(rows.begin(), rows.end()) < tableReminders) return;
    Log::Info("Sending notifications");

    RemindEveryNoon();
    auto row = rows.begin();
    for (int id = 1; id <= tableReminders; ++id, ++row) Remind(id, int64_t{row->timeInSecond} * 1000, row->text);

    if (int64_t milliseconds = EnergyModel::Instance().MilisecondsBeforeEnergyFull(); milliseconds > 0)
        Remind(energyReminderId, milliseconds, "Notification_text_5");

    if (!Config::GameConfigManager::InitFlag) return;
    int64_t seconds = MergeManager::Instance().GetTimeProductCdByLine(beehiveLine, MergeBoardEnum::Main);
    if (seconds >= 1) Remind(producerReminderId, seconds * 1000, "Notification_text_6");
}

}
