#include "sdk/api/BIManager.h"

#include <cxxabi.h>
#include <google/protobuf/message.h>

#include <cstdlib>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/data/Base64.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/time/Durations.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Frame.h"
#include "protocol/Names.h"
#include "protocol/bi.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

namespace Log = Platform::Log;
using google::protobuf::Message;
using Platform::Clock;
using Platform::Preferences;
using Protocol::BiEventCommon;

namespace {

constexpr size_t mostInBatch = 128, mostInQueue = 4096;
constexpr int mostRetries = 5;
constexpr double backupInterval = 2, sendInterval = 16, sessionInterval = 30;  // seconds
constexpr uint64_t idleEndsSession = 1'800'000, longestSession = 21'600'000;   // milliseconds
constexpr uint64_t errorWindowLength = 10'000, mostErrorsInWindow = 11;
constexpr auto queueKey = "local_bi", sessionKey = "session_state";
// An event of this type waits as a whole and says already whose it is. All others are described when they leave.
constexpr std::string_view signedEvent = "BiEvent";

uint64_t Now() {
    return static_cast<uint64_t>(Clock::DeviceMs());
}

std::string Normal(std::string_view eventName) {
    std::string key;
    for (char letter : eventName)
        if (letter != '_') key += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return key;
}

std::string ExceptionName(const std::exception& exception) {
    const char* coded = typeid(exception).name();
    std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(coded, nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : coded;
}

// Returns seconds. Summer time lasts up to eight months, so at least one of four quarters is free of it.
int ZoneWithoutSummerTime() {
    constexpr int64_t quarter = 91 * Platform::DayMs;
    const int64_t now = Clock::DeviceMs();
    int zone = Clock::ZoneOffsetSeconds(now);
    for (int i = 1; i < 4; ++i) zone = std::min(zone, Clock::ZoneOffsetSeconds(now + i * quarter));
    return zone;
}

// Who is playing, on what, with which versions and in which groups.
void Describe(Protocol::BiEvent::Common& out) {
    StorageManager& storage = StorageManager::Instance();
    const StorageCommon& common = SavedCommon();
    const Platform::DeviceFacts& device = Platform::DeviceFacts::Get();
    const APIManager& api = APIManager::Instance();
    const AccountManager& account = AccountManager::Instance();

    out.set_player_id(common.playerId);
    out.set_player_type(account.HasBindFacebook() ? Protocol::PLAYER_TYPE_FACEBOOK
                        : account.HasBindEmail()  ? Protocol::PLAYER_TYPE_EMAIL
                                                  : Protocol::PLAYER_TYPE_GUEST);
    out.set_player_name(common.name.Get());
    out.set_player_email(common.email.Get());
    out.set_facebook_id(common.facebookId.Get());
    out.set_facebook_email(common.facebookEmail.Get());
    out.set_facebook_name(common.facebookName.Get());
    out.set_platform(DeviceHelper::GetPlatform());
    out.set_revenue_usd_cents(common.revenueUSDCents);
    out.set_environment("prod");
    out.set_client_version(std::to_string(device.versionCode));
    out.set_client_version_name(device.versionName);
    out.set_resource_version(common.resVersion.Get());
    out.set_installed_at(common.installedAt);
    out.set_created_at(api.GetServerTime());
    out.set_adjust_id(common.adjustId.Get());
    out.set_adid(common.adid.Get());
    out.set_idfa(common.idfa.Get());
    out.set_user_group_ad(static_cast<uint32_t>(common.adsPredictUserGroup));  // 32 bits, also of a negative group
    out.set_campaign_type_code(common.campaignTypeCode);

    out.set_device_id(DeviceHelper::GetDeviceId());
    out.set_device_os_name(device.system);
    out.set_device_os_version(device.system);
    out.set_device_screen_resolution(DeviceHelper::GetResolution());
    out.set_device_language(DeviceHelper::GetLanguage());
    out.set_device_country(common.country.Get());
    out.set_device_memory(std::to_string(device.memoryMb));
    out.set_device_model(device.model);
    out.set_device_type(device.type);
    out.set_device_timezone(Platform::NumberText(ZoneWithoutSummerTime() / 3600.0));
    out.set_network_type(DeviceHelper::GetNetworkStatus());
    out.set_ip(DeviceHelper::GetLocalIp());

    out.set_local_version(storageChanges.localVersion);
    out.set_remote_version_ack(storage.RemoteVersionACK());
    out.set_remote_version_local(storage.RemoteVersionSYN());
    out.set_has_login(account.HasLogin());
    out.set_has_network(api.HasNetwork());
    const ChangeableConfig& config = ChangeableConfig::Instance();
    if (config.IsTargetPlayer()) out.set_abtests(config.GetGroups());
    for (const auto& [test, group] : common.abtests) (*out.mutable_abtest_map())[test] = group;
}

Protocol::BiEvent::Common DescribeWith(const std::optional<BIManager::Texts>& groups,
                                       const Platform::Callback<BIManager::Texts&>& fillExtras) {
    Protocol::BiEvent::Common description;
    Describe(description);
    for (auto& [group, value] : groups ? *groups : BIExtras::Get().UserGroups())
        (*description.mutable_user_groups())[group] = value;
    BIManager::Texts extras;
    fillExtras(extras);
    for (auto& [name, value] : extras) (*description.mutable_common_extras())[name] = value;
    return description;
}

}

void BIManager::InitImmediately() {
    Restore();
    if (Preferences::Has(sessionKey) &&
        !Platform::ReadJson(Preferences::GetText(sessionKey), session, {.source = sessionKey}))
        session = {};
    TickSession();
}

void BIManager::SendEvent(std::string payloadType, std::string payload) {
    while (queue.size() >= mostInQueue) {
        Log::Warning("local bi queue full, removing old events");
        queue.pop_front();
    }
    queue.push_back({std::move(payloadType), std::move(payload)});
    queueDirty = true;
}

void BIManager::SendEvent(const Message& event) {
    SendEvent(event.GetDescriptor()->name(), Protocol::ToBytes(event));

    // The game's own events name their type in game_event.game_event_type; some of these interest others, too.
    const auto* inner = event.GetDescriptor()->FindFieldByName("game_event");
    if (!inner || !event.GetReflection()->HasField(event, inner)) return;
    const Message& gameEvent = event.GetReflection()->GetMessage(event, inner);
    if (const auto* type = gameEvent.GetDescriptor()->FindFieldByName("game_event_type"))
        onThirdPartyTracking(gameEvent.GetReflection()->GetEnum(gameEvent, type)->name());
}

void BIManager::SendCommonEvent(const BiEventCommon& event) {
    SendEvent(event);
}

void BIManager::SendCommonGameEvent(Protocol::CommonGameEventType type, std::vector<std::string> params,
                                    const Texts& extras) {
    BiEventCommon event;
    auto& game = *event.mutable_common_game_event();
    game.set_common_game_event_type(static_cast<BiEventCommon::CommonGameEventType>(type));
    game.mutable_params()->Assign(params.begin(), params.end());
    game.mutable_extras()->insert(extras.begin(), extras.end());
    SendEvent(event);
}

void BIManager::SendCommonOpsEvent(const std::string& type, const std::string& id,
                                   Protocol::CommonOpsEventAction action, std::vector<std::string> params) {
    BiEventCommon event;
    auto& ops = *event.mutable_common_ops_event();
    ops.set_event_type(type);
    ops.set_event_id(id);
    ops.set_event_action(static_cast<BiEventCommon::CommonOpsEventAction>(action));
    ops.mutable_params()->Assign(params.begin(), params.end());
    SendEvent(event);
}

void BIManager::SendCommonMonetizationAdEvent(Protocol::CommonMonetizationAdEventType type,
                                              const std::string& placement,
                                              Protocol::CommonMonetizationAdEventFailedReason reason,
                                              std::vector<std::string> params) {
    BiEventCommon event;
    auto& ad = *event.mutable_common_monetization_ad_event();
    ad.set_monetization_event_type(static_cast<BiEventCommon::CommonMonetizationAdEventType>(type));
    ad.set_placement(placement);
    ad.set_reason(static_cast<BiEventCommon::CommonMonetizationAdEventFailedReason>(reason));
    ad.mutable_params()->Assign(params.begin(), params.end());
    SendEvent(event);
}

void BIManager::SendCommonMonetizationAdEvent(Protocol::CommonMonetizationAdEventType type,
                                              BiEventCommon::CommonMonetizationAdEventPlacement placement,
                                              Protocol::CommonMonetizationAdEventFailedReason reason,
                                              std::vector<std::string> params) {
    SendCommonMonetizationAdEvent(type, Protocol::NameOf(placement), reason, std::move(params));
}

void BIManager::SendCommonMonetizationIAPEvent(Protocol::CommonMonetizationIAPEventType type,
                                               const std::string& placement,
                                               Protocol::CommonMonetizationIAPEventFailedReason reason,
                                               const std::string& productId, const std::string& transactionId,
                                               std::vector<std::string> params) {
    BiEventCommon event;
    auto& purchase = *event.mutable_common_monetization_i_a_p_event();
    purchase.set_monetization_event_type(static_cast<BiEventCommon::CommonMonetizationIAPEventType>(type));
    purchase.set_placement(placement);
    purchase.set_reason(static_cast<BiEventCommon::CommonMonetizationIAPEventFailedReason>(reason));
    purchase.set_product_id(productId);
    purchase.set_transction_id(transactionId);
    purchase.mutable_params()->Assign(params.begin(), params.end());
    SendEvent(event);
}

void BIManager::SendDebugEvent(const Texts& infos) {
    BiEventCommon event;
    event.mutable_debug_event()->mutable_infos()->insert(infos.begin(), infos.end());
    SendEvent(event);
}

void BIManager::SendErrorEvent(const BiEventCommon::ErrorEvent& error) {
    uint64_t window = Now() / errorWindowLength;
    if (window != errorWindow) errorWindow = window, errorsInWindow = 0;
    if (errorsInWindow == mostErrorsInWindow) return;
    errorsInWindow++;

    BiEventCommon event;
    *event.mutable_error_event() = error;
    SendEvent(event);
}

// A C++ exception carries no stack trace, so that field stays empty.
void BIManager::SendException(const std::exception& exception, int depth, const std::string& protocol) {
    constexpr int deepest = 4;
    if (protocol == "CSendEvents") return;  // or a failed upload would feed the next
    BiEventCommon::ErrorEvent error;
    error.set_err_no(ExceptionName(exception));
    error.set_log_type("Exception");
    error.set_errmsg(exception.what());
    error.set_protocol(protocol);
    Log::Error("Error Type: {0} , Msg : {1}\n Stack : {2}", error.err_no(), error.errmsg(), error.stack());
    SendErrorEvent(error);
    if (auto* mobile = MobileServices::Find()) mobile->ReportProblem(exception.what());
    try {
        if (depth < deepest) std::rethrow_if_nested(exception);
    } catch (const std::exception& inner) {
        SendException(inner, depth + 1, protocol);
    } catch (...) {  // Such a cause has nothing to report.
    }
}

void BIManager::OnFocus(bool hasFocus) {
    SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_APPLICATION_FOCUS, {},
                        {{"focus", hasFocus ? "True" : "False"}});
}
void BIManager::OnPause(bool paused) {
    SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_APPLICATION_PAUSE, {}, {{"pause", paused ? "True" : "False"}});
    if (paused) LocalBackupImmediately();  // the phone may end a paused game
}
void BIManager::OnQuit() {
    LocalBackupImmediately();
}

void BIManager::OnFrame() {
    double passed = Clock::FrameTime();
    if ((sessionTimer += passed) >= sessionInterval) {
        sessionTimer = 0;
        TickSession();
    }
    // A backup writes the whole queue. After hours without a network it is long, and is written less often.
    const double batches = 1 + static_cast<double>(queue.size() / mostInBatch);
    if ((backupTimer += passed) > backupInterval * batches && queueDirty) LocalBackupImmediately();
    // Whatever is missing, the timer goes on: the batch leaves as soon as everything is there.
    if ((sendTimer += passed) > sendInterval && !queue.empty() && APIManager::Instance().HasNetwork()) {
        sendTimer = 0;
        SendBatch(TakeBatch(), 0);
    }
}

// A session ends after half an hour without the game, at the latest after six hours.
void BIManager::TickSession() {
    uint64_t now = Now();
    if (now - session.lastTickTime > idleEndsSession ||
        session.lastTickTime - session.sessionStartTime > longestSession) {
        BiEventCommon event;
        event.mutable_session_event()->set_session_start_time(session.sessionStartTime);
        event.mutable_session_event()->set_session_end_time(session.lastTickTime);
        SendEvent(event);
        session.sessionStartTime = now;
    }
    session.lastTickTime = now;
    Preferences::SetText(sessionKey, Platform::WriteJson(session));
}

BIManager::Batch BIManager::TakeBatch() {
    auto batch = std::make_shared<Protocol::CSendEvents>();
    const Protocol::BiEvent::Common description = DescribeWith(userGroupDic, extraCommonFiller);
    size_t count = std::min(queue.size(), mostInBatch);
    for (size_t i = 0; i < count; i++) {
        Protocol::BiEvent& event = *batch->add_bi_events();
        if (queue[i].type != signedEvent || !event.ParseFromString(queue[i].payload)) {
            *event.mutable_common() = description;
            event.set_payload_type(queue[i].type);
            event.set_payload(std::move(queue[i].payload));
        }
        event.mutable_common()->set_sequence(sequence++);
    }
    queue.erase(queue.begin(), queue.begin() + static_cast<std::ptrdiff_t>(count));
    queueDirty = true;
    return batch;
}

// They leave in the usual batches, and outlast the end of the game. After hours without a network they are many.
void BIManager::SendAll() {
    const Protocol::BiEvent::Common description = DescribeWith(userGroupDic, extraCommonFiller);
    for (Event& event : queue) {
        if (event.type == signedEvent) continue;  // of a player before this one
        Protocol::BiEvent whole;
        *whole.mutable_common() = description;
        whole.set_payload_type(std::move(event.type));
        whole.set_payload(std::move(event.payload));
        event = {std::string(signedEvent), Protocol::ToBytes(whole)};
    }
    queueDirty = true;
    sendTimer = sendInterval;
}

// Tries again after 2, 4, 8, 16 and 32 seconds; waiting for a network uses up none of these.
void BIManager::SendBatch(Batch batch, int attempt) {
    auto again = [this, batch](int next) {
        Platform::After(this, 1 << next, [this, batch, next] { SendBatch(batch, next); });
    };
    if (!APIManager::Instance().HasNetwork()) return again(std::max(attempt, 1));
    batch->set_sent_at(Now());
    APIManager::Instance().Send<Protocol::CSendEvents, Protocol::SSendEvents>(
        *batch, {this, [this](const auto&) { LocalBackupImmediately(); }},
        {this, [=](Protocol::ErrorCode, const std::string&, const auto*) {
             if (attempt < mostRetries) again(attempt + 1);
         }});
}

void BIManager::LocalBackupImmediately() {
    backupTimer = 0;
    queueDirty = false;
    Protocol::CSendEvents backup;
    for (const Event& event : queue) {
        backup.add_bi_events()->set_payload_type(event.type);
        backup.mutable_bi_events()->rbegin()->set_payload(event.payload);
    }
    if (queue.empty())
        Preferences::Delete(queueKey);
    else
        Preferences::SetText(queueKey, Platform::ToBase64(backup.SerializeAsString()));
    Preferences::Flush();
}

void BIManager::Restore() {
    Protocol::CSendEvents backup;
    auto bytes = Platform::FromBase64(Preferences::GetText(queueKey));
    if (bytes && backup.ParseFromString(*bytes))
        for (const Protocol::BiEvent& event : backup.bi_events())
            queue.push_back({event.payload_type(), event.payload()});
    queueDirty = Preferences::Has(queueKey);  // The next backup replaces this one.
}

void BIManager::AddThirdPartyTrackingConfig(ThirdPartyTrackingConfig config) {
    std::string key = Normal(config.eventName);
    if (!trackingConfigs.try_emplace(key, std::move(config)).second)
        Log::Error("the tracking of {0} is set already", key);
}

const ThirdPartyTrackingConfig* BIManager::GetThirdPartyTrackingConfig(std::string_view eventName) const {
    auto found = trackingConfigs.find(Normal(eventName));
    return found == trackingConfigs.end() ? nullptr : &found->second;
}

void BIManager::ThirdPartyTrack(const std::string& eventName, const TrackingParameters& parameters) {
    const ThirdPartyTrackingConfig* config = GetThirdPartyTrackingConfig(eventName);
    if (!config) return;
    if (config->enableFirebase && MobileServices::Find()) MobileServices::Find()->TrackEvent(eventName, parameters);
    if (config->enableAdjust && !config->adjustEventToken.empty() && AttributionService::Find())
        AttributionService::Find()->TrackEvent(eventName, parameters);
    if (config->enableFacebook && FacebookAppEvents::Find())
        FacebookAppEvents::Find()->LogAppEvent(eventName, parameters);
}

void BIManager::TrackIAPLTV(const std::string& eventName, uint64_t revenue, uint64_t threshold, int days) {
    const StorageCommon& common = SavedCommon();
    if (common.updatedAt >= common.installedAt + static_cast<uint64_t>(days) * Platform::DayMs) return;
    uint64_t total = common.revenueUSDCents;
    if (total < threshold || total < revenue) return;
    uint64_t value =
        total - revenue < threshold ? total : revenue;  // the purchase that passes it stands for all before
    ThirdPartyTrack(eventName,
                    {{"value", Platform::NumberText(static_cast<double>(value) / 100)}, {"currency", "USD"}});
}

}

template class Framework::Manager<Sdk::BIManager>;
