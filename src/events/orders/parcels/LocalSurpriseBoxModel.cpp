#include "events/orders/parcels/LocalSurpriseBoxModel.h"

#include "config/global/GlobalConfigManager.h"
#include "events/orders/parcels/SurpriseBoxSheets.h"
#include "game/economy/UserData.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Game {

StorageSurpriseBox& LocalSurpriseBoxModel::LocalSurpriseBox() {
    return *SavedHome().localSurpriseBox;
}

bool LocalSurpriseBoxModel::JoinActivity() {
    const auto* setting = Config::LocalSurpriseBoxManager::Instance().settings.First();
    if (!CanJoin() || !setting) return false;
    LocalSurpriseBox().isJoinActivity = true;
    LocalSurpriseBox().joinEndTime = APIManager::Now() + setting->activityTime * MinuteMs;
    return true;
}

bool LocalSurpriseBoxModel::IsJoin() const {
    return LocalSurpriseBox().isJoinActivity && APIManager::Now() <= JoinEndTime();
}

int64_t LocalSurpriseBoxModel::JoinEndTime() const {
    return LocalSurpriseBox().joinEndTime;
}

int LocalSurpriseBoxModel::GetItemBoxId(SlotType slot) const {
    const auto* row = Config::LocalSurpriseBoxManager::Instance().slots.Find(static_cast<int>(slot));
    return row ? int{row->itemBoxId} : NoBox;
}

std::optional<Config::TableItemBox> LocalSurpriseBoxModel::FindBox(int id) const {
    const Config::TableItemBox* box = Config::GlobalConfigManager::GetTableItemBox(id);
    return box ? std::optional(*box) : std::nullopt;
}

std::string LocalSurpriseBoxModel::SpriteOfBox(int id) const {
    return UserData::GetResourceIconName(id);
}

}
