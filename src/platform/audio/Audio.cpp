#include "platform/audio/Audio.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <vector>

#include "platform/assets/Bundle.h"
#include "platform/audio/SoundStream.h"
#include "platform/core/Log.h"
#include "platform/core/Math.h"

namespace Platform {

struct Voice::State {
    SoundStream stream;
    double length;  // seconds
    bool loops = false, isPlaying = false, isPaused = false;
    bool isAtEnd = false;  // the clip has no more samples
    float volume = 1, pitch = 1;

    float heard = 0;  // the current gain, which ramps to the volume to avoid clicks
    SoundStream::Pair last, next;
    double between = 1;  // the resampling position between two samples
    double passed = 0;   // seconds of the clip

    explicit State(const SoundPtr& clip) : stream(clip), length(clip->Length()) {}
};

namespace {

std::mutex guard;                                   // guards the members below and all voices
std::vector<std::shared_ptr<Voice::State>> voices;  // playing or still fading out
SDL_AudioDeviceID device = 0;

void Rewind(Voice::State& voice) {
    voice.stream.Rewind();
    voice.last = voice.next = {};
    voice.between = 1;
    voice.passed = 0;
    voice.isAtEnd = false;
}

// Returns the clip's next sample. Past the end it returns silence or loops.
void Advance(Voice::State& voice) {
    voice.last = voice.next;
    voice.next = {};
    if (voice.isAtEnd || voice.stream.Next(voice.next)) return;
    if (voice.loops) {
        voice.stream.Rewind();
        if (voice.stream.Next(voice.next)) return;
    }
    voice.isAtEnd = true;
    voice.isPlaying = false;
}

void Add(Voice::State& voice, float* pairs, int count) {
    float wanted = voice.isPlaying && !voice.isPaused ? voice.volume : 0,
          change = (wanted - voice.heard) / static_cast<float>(count);
    for (int i = 0; i < count; ++i) {
        for (; voice.between >= 1; --voice.between) Advance(voice);
        float t = static_cast<float>(voice.between);
        voice.heard += change;
        pairs[2 * i] += voice.heard * LerpUnclamped(voice.last.left, voice.next.left, t);
        pairs[2 * i + 1] += voice.heard * LerpUnclamped(voice.last.right, voice.next.right, t);
        voice.between += voice.pitch;
    }
    voice.passed += static_cast<double>(count) * voice.pitch / SoundStream::rate;
    voice.heard = wanted;
}

bool IsSilent(const std::shared_ptr<Voice::State>& voice) {
    return !voice->isPlaying || voice->isPaused;
}

void DeviceAsks(void*, Uint8* bytes, int size) {
    Audio::Mix(reinterpret_cast<float*>(bytes), size / static_cast<int>(2 * sizeof(float)));
}

}

Voice::Voice(SoundPtr clip) : clip(std::move(clip)) {
    if (this->clip) state = std::make_shared<State>(this->clip);
}

Voice::~Voice() {
    Stop();
}

void Voice::Play() {
    if (!state) return;
    std::lock_guard lock(guard);
    Rewind(*state);
    state->isPlaying = true;
    state->isPaused = false;
    state->heard = state->volume;  // no fade-in, so that attacks stay sharp
    if (std::find(voices.begin(), voices.end(), state) == voices.end()) voices.push_back(state);
}

void Voice::Stop() {
    if (!state) return;
    std::lock_guard lock(guard);
    state->isPlaying = false;
}

void Voice::Pause() {
    if (!state) return;
    std::lock_guard lock(guard);
    state->isPaused = true;
}

void Voice::Resume() {
    if (!state) return;
    std::lock_guard lock(guard);
    state->isPaused = false;
    if (state->isPlaying && std::find(voices.begin(), voices.end(), state) == voices.end()) voices.push_back(state);
}

bool Voice::IsPlaying() const {
    if (!state) return false;
    std::lock_guard lock(guard);
    return !IsSilent(state);
}

double Voice::Left() const {
    if (!state) return 0;
    std::lock_guard lock(guard);
    return state->length - state->passed;
}

void Voice::SetLoop(bool on) {
    if (!state) return;
    std::lock_guard lock(guard);
    state->loops = on;
}

void Voice::SetVolume(float value) {
    if (!state) return;
    std::lock_guard lock(guard);
    state->volume = std::clamp(value, 0.f, 1.f);
}

void Voice::SetPitch(float value) {
    if (!state) return;
    std::lock_guard lock(guard);
    state->pitch = std::clamp(value, 0.1f, 4.f);
}

void Audio::Mix(float* pairs, int count) {
    std::fill_n(pairs, 2 * count, 0.f);
    std::lock_guard lock(guard);
    for (const auto& voice : voices) Add(*voice, pairs, count);
    std::erase_if(voices, IsSilent);
    for (int i = 0; i < 2 * count; ++i) pairs[i] = SoftLimit(pairs[i]);
}

void Audio::Step(double seconds) {
    std::lock_guard lock(guard);
    if (device) return;
    for (const auto& voice : voices) {
        if (IsSilent(voice)) continue;
        voice->passed += seconds * voice->pitch;
        if (voice->passed >= voice->length) voice->isPlaying = voice->loops;
    }
    std::erase_if(voices, IsSilent);
}

// Without a sound card the system's drivers print a screenful of complaints; our one warning says enough.
static SDL_AudioDeviceID OpenQuietly(const SDL_AudioSpec& wanted) {
    int errorStream = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
    if (errorStream >= 0) dup2(nowhere, STDERR_FILENO);
    SDL_AudioDeviceID opened =
        SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 ? SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0) : 0;
    dup2(errorStream, STDERR_FILENO);
    close(errorStream);
    close(nowhere);
    return opened;
}

bool Audio::Begin(bool withDevice) {
    SetAssetMaker(AssetKind::Sound, [](const std::string& name, std::string bytes) -> Asset {
        return Sound::Read(name, std::move(bytes));
    });
    if (!withDevice || device) return device != 0;
    SDL_AudioSpec wanted{};
    wanted.freq = SoundStream::rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = DeviceAsks;
    SDL_AudioDeviceID opened = OpenQuietly(wanted);
    if (!opened) Log::Warning("there is no sound: {0}", SDL_GetError());
    {
        std::lock_guard lock(guard);
        device = opened;
    }
    if (opened) SDL_PauseAudioDevice(opened, 0);
    return opened != 0;
}

void Audio::End() {
    SDL_AudioDeviceID closed = 0;
    {
        std::lock_guard lock(guard);
        std::swap(closed, device);
    }
    if (closed) SDL_CloseAudioDevice(closed);  // waits for the last Mix
}

}
