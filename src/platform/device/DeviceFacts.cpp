#include "platform/device/DeviceFacts.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>

namespace Platform {
namespace {

std::string FirstLine(const char* path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    return line;
}

DeviceFacts Read() {
    DeviceFacts facts;
    facts.id = FirstLine("/etc/machine-id");
    if (facts.id.empty()) facts.id = "desktop";
    facts.model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    facts.type = "Desktop";
    if (utsname system; uname(&system) == 0) {
        facts.system = std::string(system.sysname) + " " + system.release;
        facts.processor = system.machine;
    }
    // "de_AT.UTF-8"
    const char* lang = std::getenv("LANG");
    std::string locale = lang ? lang : "";
    bool named = locale.size() >= 2 && locale != "POSIX" && !locale.starts_with("C");
    facts.language = named ? locale.substr(0, 2) : "en";
    facts.region = named && locale.size() >= 5 && locale[2] == '_' ? locale.substr(3, 2) : "US";
    facts.memoryMb = static_cast<int64_t>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20;
    facts.productName = "Quiet Orchard Lane";
    facts.versionName = PROGRAM_VERSION;
    facts.versionCode = 1;
    return facts;
}

}

DeviceFacts& DeviceFacts::Get() {
    static DeviceFacts facts = Read();
    return facts;
}

}
