#pragma once
#include <memory>
#include <string>

#include "platform/assets/Asset.h"

namespace Platform {

// An audio clip: an Ogg Vorbis file in memory that is decoded during playback.
class Sound {
public:
    // Logs and returns null if the bytes are not valid Ogg Vorbis.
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
