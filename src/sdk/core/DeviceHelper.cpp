#include "sdk/core/DeviceHelper.h"

#include <ctime>

#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/core/Letters.h"
#include "platform/core/Number.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Notifications.h"
#include "platform/scene/Screen.h"
#include "protocol/Names.h"
#include "protocol/common.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

using Platform::DeviceFacts;

const std::string& DeviceHelper::GetDeviceId() {
    auto& saved = SavedCommon().deviceId;
    if (saved.empty()) saved = DeviceFacts::Get().id;
    return saved;
}

Protocol::Platform DeviceHelper::GetPlatform() {
    return Protocol::PLATFORM_GOOGLE;
}

std::string DeviceHelper::GetUserAgent() {
    const DeviceFacts& facts = DeviceFacts::Get();
    return Platform::Format("{0}/{1}/{2}", facts.productName, Protocol::NameOf(GetPlatform()), facts.versionName);
}

const std::string& DeviceHelper::GetAppVersion() {
    return DeviceFacts::Get().versionName;
}
int64_t DeviceHelper::CurrentTimeMillis() {
    return Platform::Clock::DeviceMs();
}

std::string DeviceHelper::GetTimezone() {
    tzset();
    return tzname[0] && *tzname[0] ? tzname[0] : "UNKNOWN";
}

int64_t DeviceHelper::GetTotalMemory() {
    return DeviceFacts::Get().memoryMb;
}
const std::string& DeviceHelper::GetDeviceModel() {
    return DeviceFacts::Get().model;
}
const std::string& DeviceHelper::GetDeviceType() {
    return DeviceFacts::Get().type;
}
const std::string& DeviceHelper::GetCPU() {
    return DeviceFacts::Get().processor;
}
const std::string& DeviceHelper::GetOSName() {
    return DeviceFacts::Get().system;
}

std::pair<int, int> DeviceHelper::GetOSVersionNumbers() {
    const std::string name = Platform::ToLower(GetOSName());
    size_t begin = name.find_first_of("0123456789");
    if (name.find("android") != name.npos) begin = name.find("api-") == name.npos ? name.npos : name.find("api-") + 4;
    if (begin == name.npos) return {};
    size_t end = name.find_first_not_of("0123456789.", begin);
    std::vector<int> numbers = Platform::ParseNumbers(name.substr(begin, end - begin), '.');
    numbers.resize(2);
    return {numbers[0], numbers[1]};
}

std::string DeviceHelper::GetLanguage() {
    constexpr std::pair<std::string_view, const char*> names[] = {
        {"af", "Afrikaans"},  {"ar", "Arabic"},    {"be", "Belarusian"}, {"bg", "Bulgarian"}, {"ca", "Catalan"},
        {"cs", "Czech"},      {"da", "Danish"},    {"de", "German"},     {"el", "Greek"},     {"en", "English"},
        {"es", "Spanish"},    {"et", "Estonian"},  {"eu", "Basque"},     {"fi", "Finnish"},   {"fo", "Faroese"},
        {"fr", "French"},     {"he", "Hebrew"},    {"hi", "Hindi"},      {"hr", "Croatian"},  {"hu", "Hungarian"},
        {"id", "Indonesian"}, {"is", "Icelandic"}, {"it", "Italian"},    {"ja", "Japanese"},  {"ko", "Korean"},
        {"lt", "Lithuanian"}, {"lv", "Latvian"},   {"nb", "Norwegian"},  {"nl", "Dutch"},     {"nn", "Norwegian"},
        {"no", "Norwegian"},  {"pl", "Polish"},    {"pt", "Portuguese"}, {"ro", "Romanian"},  {"ru", "Russian"},
        {"sk", "Slovak"},     {"sl", "Slovenian"}, {"sr", "Serbian"},    {"sv", "Swedish"},   {"th", "Thai"},
        {"tr", "Turkish"},    {"uk", "Ukrainian"}, {"vi", "Vietnamese"}};
    const DeviceFacts& facts = DeviceFacts::Get();
    bool isTraditional = facts.region == "TW" || facts.region == "HK" || facts.region == "MO";
    if (facts.language == "zh") return isTraditional ? "ChineseTraditional" : "ChineseSimplified";
    for (const auto& [code, name] : names)
        if (code == facts.language) return name;
    return "Unknown";
}

std::string DeviceHelper::GetResolution() {
    return Platform::Format("{0} x {1} @ {2}Hz", Platform::Screen::Width(), Platform::Screen::Height(),
                            Platform::Clock::TargetFrameRate());
}

float DeviceHelper::GetScreenWHRate() {
    return static_cast<float>(Platform::Screen::Width()) / static_cast<float>(Platform::Screen::Height());
}

void DeviceHelper::ScheduleLocalNotification(int id, std::string title, std::string message, int seconds) {
    Platform::Notifications::Schedule(
        {id, CurrentTimeMillis() + seconds * int64_t{1000}, std::move(title), std::move(message)});
}

void DeviceHelper::CancelNotification(int id) {
    Platform::Notifications::Cancel(id);
}

const char* DeviceHelper::GetNetworkStatus() {
    constexpr const char* names[] = {"NoNetwork", "Cellular", "Wifi"};
    return names[APIManager::Instance().GetNetworkStatus()];
}

}
