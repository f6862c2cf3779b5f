/*
 * Plays generated tones through the mixer and judges the output by numbers, without listening to a
 * device. Tone encodes a sine wave and reads it back as a sound. A Heard pulls the next stretch of
 * stereo output from Audio::Mix when it is built, and then measures its loudness, jumps and waves.
 * Time moves on with Frame or with each Heard, so the order of statements is the timeline of a
 * test.
 */
#include "platform/audio/Audio.h"

#include <cmath>

#include "platform/SceneTest.h"
#include "soundmaker/Vorbis.h"

using namespace Platform;

namespace {

constexpr double turn = 2 * 3.14159265358979;

// A tone of 420 a second: whole waves fill a tenth of a second.
SoundPtr Tone(double seconds, float loudness = 0.5f) {
    Signal signal;
    signal.Resize(seconds);
    // One wave takes 105 samples, 44100 / 420. A tenth of a second, 4410 samples, holds exactly 42
    // waves, so a loop of it joins without a step.
    for (size_t i = 0; i < signal.Count(); ++i)
        signal.left[i] = signal.right[i] = loudness * static_cast<float>(std::sin(turn * static_cast<double>(i) / 105));
    return Sound::Read("tone", ToVorbis(signal, 0.9f));
}

// What the device would play.
struct Heard {
    std::vector<float> pairs;
    explicit Heard(int count) : pairs(static_cast<size_t>(2 * count)) { Audio::Mix(pairs.data(), count); }
    float Peak() const {
        float peak = 0;
        for (float value : pairs) peak = std::max(peak, std::abs(value));
        return peak;
    }
    float Jump() const {  // the greatest from one sample to the next: a click
        float jump = 0;
        // Steps by two to stay on the left channel; neighbours in the array belong to different
        // channels.
        for (size_t i = 2; i < pairs.size(); i += 2) jump = std::max(jump, std::abs(pairs[i] - pairs[i - 2]));
        return jump;
    }
    int Waves() const {
        int waves = 0;
        for (size_t i = 2; i < pairs.size(); i += 2) waves += pairs[i - 2] < 0 && pairs[i] >= 0;
        return waves;
    }
};

class AudioTest : public SceneTest {};

}

TEST_F(AudioTest, WithoutADeviceVoicesEndInTheirTime) {
    ExpectError("the sound rubbish");
    SoundPtr tone = Tone(0.5);
    ASSERT_TRUE(tone);
    EXPECT_NEAR(tone->Length(), 0.5, 1e-3);
    Voice voice(tone), loop(tone);
    EXPECT_FALSE(voice.IsPlaying());
    loop.SetLoop(true);
    voice.Play(), loop.Play();
    EXPECT_TRUE(voice.IsPlaying());
    Frame(0.4);
    EXPECT_TRUE(voice.IsPlaying());
    // 0.4 of the 0.5 seconds are used up. The second spent paused does not count, so the 0.2 after
    // Resume pass the end.
    voice.Pause();
    EXPECT_FALSE(voice.IsPlaying());
    Frame(1);
    voice.Resume();
    EXPECT_TRUE(voice.IsPlaying());
    Frame(0.2);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_TRUE(loop.IsPlaying());
    voice.Play();
    voice.SetPitch(2);
    // At double pitch 0.3 seconds use up 0.6 of the sound, more than its 0.5.
    Frame(0.3);
    EXPECT_FALSE(voice.IsPlaying());

    Voice none(nullptr);
    none.Play();
    EXPECT_FALSE(none.IsPlaying());
    EXPECT_FALSE(Sound::Read("rubbish", "no sound at all"));
}

TEST_F(AudioTest, VoicesAreAddedAndNeverTooLoud) {
    SoundPtr quiet = Tone(0.5, 0.2f), loud = Tone(0.5, 0.9f);
    Voice a(quiet), b(quiet), c(loud), d(loud);
    a.Play();
    EXPECT_NEAR(Heard(4410).Peak(), 0.2f, 0.02f);
    b.SetVolume(0.5f);
    a.Play(), b.Play();
    // Both start together, so their waves line up: 0.2 + 0.5 * 0.2 = 0.3.
    EXPECT_NEAR(Heard(4410).Peak(), 0.3f, 0.03f);
    c.Play(), d.Play();
    float peak = Heard(4410).Peak();
    EXPECT_GT(peak, 0.9f);
    EXPECT_LE(peak, 1);
}

TEST_F(AudioTest, LoopsFadesAndPitchesDoNotClick) {
    Voice voice(Tone(0.1));
    voice.SetLoop(true);
    voice.Play();
    // The steepest step of the tone itself, about 0.03 where it crosses zero. A click would be
    // larger.
    const float usual = 0.5f * static_cast<float>(turn) / 105;
    Heard loops(44100);
    EXPECT_LT(loops.Jump(), usual * 1.3f);
    EXPECT_NEAR(loops.Waves(), 420, 1);
    voice.SetVolume(0.2f);
    EXPECT_LT(Heard(1024).Jump(), usual * 1.3f);
    voice.SetPitch(2);
    EXPECT_NEAR(Heard(44100).Waves(), 840, 2);
    voice.SetPitch(1);
    voice.SetVolume(1);
    Heard(1024);
    voice.Stop();
    Heard end(1024);
    EXPECT_GT(end.Peak(), 0.3f);  // fades out
    EXPECT_LT(end.Jump(), usual * 1.3f);
    EXPECT_EQ(Heard(1024).Peak(), 0);
}

TEST_F(AudioTest, AClipEndsWhileItPlays) {
    Voice voice(Tone(0.1));
    voice.Play();
    Heard(4000);
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_NEAR(voice.Left(), 0.1 - 4000 / 44100.0, 1e-3);
    // Only 410 of the 4410 samples are left, so the tail of these 2000 must be silence.
    Heard rest(2000);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_EQ(rest.pairs.back(), 0);
}
