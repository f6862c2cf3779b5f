#pragma once
#include <memory>
#include <string>

#include "platform/assets/Asset.h"

namespace Platform {

// A clip that voices play: an Ogg Vorbis file in memory, unpacked while it plays.
class Sound {
public:
    // None, with a log line, when the bytes are no such file.
    static std::shared_ptr<Sound> Read(const std::string& name, std::string bytes);

    double Length() const { return length; }  // seconds
    const std::string& Name() const { return name; }

private:
    friend class SoundStream;
    std::string name, bytes;
    double length = 0;
};
using SoundPtr = std::shared_ptr<const Sound>;
template <>
inline constexpr AssetKind KindOf<Sound> = AssetKind::Sound;

}
