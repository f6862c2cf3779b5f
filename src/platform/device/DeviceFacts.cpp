#include "platform/device/DeviceFacts.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <random>

#include "platform/data/Digest.h"
#include "platform/data/Files.h"

namespace Platform {
namespace {

std::string FirstLine(const char* path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    return line;
}

// A machine without an id of its own gets a random one, which is kept in the user's home.
std::string MachineId() {
    std::string id = FirstLine("/etc/machine-id");
    if (!id.empty()) return id;
    const char* home = std::getenv("HOME");
    std::string path = Files::Join(home ? home : Files::DataFolder(), ".config/quiet-orchard-lane/machine");
    id = FirstLine(path.c_str());
    if (!id.empty()) return id;
    std::random_device random;
    for (int i = 0; i < 4; ++i) id += std::to_string(random());
    Files::Write(path, id);
    return id;
}

// Returns 32 digits that differ by purpose, user and machine, and do not reveal the machine's id.
std::string DerivedId(const std::string& purpose, const std::string& machine) {
    return Hex(Sha1("quiet-orchard-lane " + purpose + " " + std::to_string(getuid()) + " " + machine)).substr(0, 32);
}

DeviceFacts Read() {
    DeviceFacts facts;
    const std::string machine = MachineId();
    facts.id = DerivedId("device", machine);
    facts.advertisingId = DerivedId("advertising", machine);
    for (size_t dash : {8, 13, 18, 23}) facts.advertisingId.insert(dash, "-");
    facts.model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    facts.type = "Desktop";
    if (utsname system; uname(&system) == 0) {
        facts.system = std::string(system.sysname) + " " + system.release;
        facts.processor = system.machine;
    }
    std::string locale;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && locale.empty()) locale = value;
    facts.SetLocale(locale);
    facts.memoryMb = static_cast<int64_t>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20;
    facts.productName = "Quiet Orchard Lane";
    facts.versionName = PROGRAM_VERSION;
    facts.versionCode = PROGRAM_VERSION_CODE;
    return facts;
}

}

DeviceFacts& DeviceFacts::Get() {
    static DeviceFacts facts = Read();
    return facts;
}

// Some languages have three letters, and must not pass for another with the same first two. A script may stand before
// the region, as in zh-Hant-TW.
void DeviceFacts::SetLocale(std::string_view name) {
    const bool isNamed = name.size() >= 2 && name != "POSIX" && !name.starts_with('C');
    const std::string_view place = name.substr(0, name.find_first_of(".@"));
    const size_t last = place.find_last_of("_-");
    const bool hasRegion = isNamed && last != std::string_view::npos && place.size() - last == 3;
    language = isNamed ? place.substr(0, place.find_first_of("_-")) : "en";
    region = hasRegion ? place.substr(last + 1) : "US";
}

}
