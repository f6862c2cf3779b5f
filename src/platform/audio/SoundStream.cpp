#include "platform/audio/SoundStream.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>

#include "platform/core/Log.h"

namespace Platform {

struct SoundStream::File {
    OggVorbis_File ogg{};
    const std::string& bytes;
    size_t at = 0;
    bool isOpen = false;

    explicit File(const std::string& bytes) : bytes(bytes) {
        ov_callbacks reading{&File::Read, &File::Seek, nullptr, &File::Tell};
        isOpen = ov_open_callbacks(this, &ogg, nullptr, 0, reading) == 0;
    }
    File(const File&) = delete;
    ~File() {
        if (isOpen) ov_clear(&ogg);
    }

    static size_t Read(void* into, size_t size, size_t count, void* self) {
        File& file = *static_cast<File*>(self);
        size_t length = std::min(size * count, file.bytes.size() - file.at);
        std::memcpy(into, file.bytes.data() + file.at, length);
        file.at += length;
        return size ? length / size : 0;
    }
    static int Seek(void* self, ogg_int64_t offset, int from) {
        File& file = *static_cast<File*>(self);
        auto size = static_cast<ogg_int64_t>(file.bytes.size());
        ogg_int64_t to = offset + (from == SEEK_CUR ? static_cast<ogg_int64_t>(file.at) : from == SEEK_END ? size : 0);
        if (to < 0 || to > size) return -1;
        file.at = static_cast<size_t>(to);
        return 0;
    }
    static long Tell(void* self) { return static_cast<long>(static_cast<File*>(self)->at); }
};

std::shared_ptr<Sound> Sound::Read(const std::string& name, std::string bytes) {
    auto sound = std::make_shared<Sound>();
    sound->name = name;
    sound->bytes = std::move(bytes);
    SoundStream::File file(sound->bytes);
    if (file.isOpen) sound->length = ov_time_total(&file.ogg, -1);
    if (sound->length > 0 && ov_info(&file.ogg, -1)->rate == SoundStream::rate) return sound;
    Log::Error("the sound {0} is damaged", name);
    return nullptr;
}

SoundStream::SoundStream(SoundPtr sound) : sound(std::move(sound)) {}
SoundStream::~SoundStream() = default;

bool SoundStream::Next(Pair& pair) {
    if (place == block.size()) {
        if (!file) file = std::make_unique<File>(sound->bytes);  // Opening is slow, so it waits for a listener.
        if (!file->isOpen) return false;
        float** rows = nullptr;
        int part = 0;
        long count = 0;
        do count = ov_read_float(&file->ogg, &rows, 1024, &part);
        while (count == OV_HOLE);
        if (count <= 0) return false;
        const float *left = rows[0], *right = ov_info(&file->ogg, part)->channels > 1 ? rows[1] : rows[0];
        block.resize(static_cast<size_t>(count));
        for (size_t i = 0; i < block.size(); ++i) block[i] = {left[i], right[i]};
        place = 0;
    }
    pair = block[place++];
    return true;
}

void SoundStream::Rewind() {
    if (file && file->isOpen) ov_pcm_seek(&file->ogg, 0);
    block.clear();
    place = 0;
}

}
