#include "game/post/NewEventModel.h"

#include <optional>
#include <vector>

#include "platform/core/Log.h"
#include "platform/data/Field.h"
#include "platform/data/Json.h"
#include "platform/data/OrderedMap.h"
#include "platform/net/Http.h"
#include "protocol/Names.h"
#include "protocol/common.pb.h"
#include "protocol/error_code.pb.h"
#include "protocol/others.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/native/SableNativeBridge.h"
#include "sdk/online/Texture2DFactory.h"
#include "sdk/storage/records/Common.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

// A member that is absent does not filter.
struct PlayerCondition {
    Field<std::vector<uint64_t>> createdTimeRange{"createdTimeRange"};
    Field<std::optional<bool>> isFacebook{"isFacebook"}, isPaid{"isPaid"};
    Field<std::optional<int>> platform{"platform"};
    Field<OrderedMap<std::string, int>> maxNativeVersion{"maxNativeVersion"};
};

template <class T>
bool Differs(const std::optional<T>& wanted, T actual) {
    return wanted && *wanted != actual;
}

bool FitsPlayer(const std::string& json) {
    PlayerCondition condition;
    if (json.empty() || !ReadJson(json, condition, {.source = "an announcement's condition"})) return true;
    const auto& common = SavedCommon();
    const std::vector<uint64_t>& range = condition.createdTimeRange;
    const OrderedMap<std::string, int>& versions = condition.maxNativeVersion;
    const int platform = DeviceHelper::GetPlatform();
    if (range.size() == 1) {
        Log::Error("An announcement's createdTimeRange has no end");
        return true;
    }
    if (!range.empty() && (common.installedAt < range[0] || common.installedAt > range[1])) return false;
    if (Differs<bool>(condition.isFacebook, AccountManager::Instance().HasBindFacebook())) return false;
    if (Differs<bool>(condition.isPaid, common.revenueUSDCents != 0u)) return false;
    if (Differs<int>(condition.platform, platform)) return false;
    const int* limit = versions.Find(std::to_string(platform));
    return !limit || SableNativeBridge::GetVersionCode() < *limit;
}

}

void NewEventModel::GetUpdateInfo() {
    APIManager::Instance().Send<Protocol::CListAnnouncements, Protocol::SListAnnouncements>(
        {}, {this, &NewEventModel::Choose},
        {this, [this](Protocol::ErrorCode error, const std::string& text, const auto*) {
             Log::Info("New Event : 获取版本升级公告 - 失败, error code : {0}, string : {1}", Protocol::NameOf(error),
                       text);
             TryLater();
         }});
}

void NewEventModel::TryLater() {
    constexpr double seconds = 60;
    nextTry.Cancel();
    nextTry = After(this, seconds, [this] { GetUpdateInfo(); });
}

void NewEventModel::Choose(const Protocol::SListAnnouncements& response) {
    if (response.announcement().empty()) Log::Info("New Event : 获取版本升级公告 - 获取成功,但内容为空,或0个公告");
    for (int i = 0; i < response.announcement_size(); ++i) {
        Data = std::make_shared<Protocol::Announcement>(response.announcement(i));
        if (!GetOpenState()) continue;
        Log::Info("New Event : 获取版本升级公告 - 获取成功,保存数据 - 使用第{0}条消息", i + 1);
        return LoadImage();
    }
    Data = nullptr;
}

bool NewEventModel::GetOpenState() const {
    if (!Data) return false;
    uint64_t now = APIManager::Instance().GetServerTime(), closedAt = static_cast<uint64_t>(*LastPopWindowTime);
    if (now < closedAt || (now - closedAt) / 1000 < Data->cd_seconds()) return false;
    return FitsPlayer(Data->player_condition());
}

std::string NewEventModel::GetCustomizeMsg() const {
    if (!Data) return {};
    const auto& texts = Data->locale_msg_infos();
    for (const std::string& locale : {LocalizationManager::Instance().GetCurrentLocale(), std::string("en")})
        if (auto found = texts.find(locale); found != texts.end()) return found->second;
    return Data->msg_text();
}

void NewEventModel::LoadImage() {
    if (!Data) return;
    const std::string& url = Data->img_url();
    if (imageUrl != url) {
        imageUrl = url;
        webImage = nullptr;
        isLoadingImage = false;
    }
    if (webImage) return Log::Info("New Event : the picture is there already");
    if (isLoadingImage) return Log::Info("New Event : the picture is on its way");
    if (!url.starts_with("http://") && !url.starts_with("https://"))
        return Log::Warning("New Event : \"{0}\" is no web address", url);
    isLoadingImage = true;
    auto onAnswer = [this, url](const HttpAnswer& answer) {
        if (imageUrl != url) return;  // another announcement has taken its place
        isLoadingImage = false;
        if (answer.end != HttpEnd::Finished) TryLater();
        if (!answer.IsGood()) return Log::Warning("New Event : no picture from {0}: {1}", url, answer.Problem());
        webImage = Sdk::Texture2DFactory::Instance().CreateTexture(url, answer.body);
    };
    Http::Send({.url = url, .redirections = 5}, {this, onAnswer});
}

}
