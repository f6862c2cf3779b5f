#pragma once
#include <string_view>

namespace Sdk {

// Where a request goes on the game server and how. The verb is only named in a header: on the line everything is a
// POST.
struct APIEntry {
    std::string_view request;  // class name of the message
    const char* uri;
    const char* method;
    int timeout;  // seconds; the settings may ask for more
    int flags = 0;
    std::string_view group = {};  // none: every build has this route

    enum Flags { Gzip = 1, NoLogin = 2 };
    bool MayPack() const { return flags & Gzip; }           // worth it for bodies above 1024 bytes
    bool NeedsLogin() const { return !(flags & NoLogin); }  // waits for one that is under way
};

class APIConfig {
public:
    // None when this build has no such route. The settings may limit the build to one group beside the common routes.
    static const APIEntry* Find(std::string_view request);
};

}
