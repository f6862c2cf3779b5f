#include "platform/core/Clock.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

namespace Platform {

namespace {

// Frame readings, main thread only.
struct Frames {
    double scaled = 0, unscaled = 0, game = 0, scale = 1;
    int64_t number = 0;
    int target = 60;
};
Frames frames;

// Device and real time are read by workers too. A manual clock counts the microseconds it was told of.
std::atomic<bool> manual{false};
std::atomic<int64_t> manualStartMs{0}, manualMicros{0}, shiftMs{0}, sleptMs{0};

int64_t SteadyMicros() {
    using namespace std::chrono;
    return duration_cast<microseconds>(steady_clock::now().time_since_epoch()).count();
}

const int64_t startMicros = SteadyMicros();

int64_t RealMicros() {
    return manual ? manualMicros.load() : SteadyMicros() - startMicros;
}

void Pass(double seconds) {
    if (manual) manualMicros += std::llround(seconds * 1e6);
}

void SetZone(const char* zone) {
    if (zone)
        setenv("TZ", zone, 1);
    else
        unsetenv("TZ");
    tzset();
}

std::optional<std::string> systemZone;  // the value of TZ before a manual clock replaced it

std::tm LocalParts(int64_t utcMs) {
    std::time_t seconds = utcMs >= 0 ? utcMs / 1000 : (utcMs - 999) / 1000;
    std::tm parts{};
    localtime_r(&seconds, &parts);
    return parts;
}

}

double Clock::FrameTime() {
    return frames.scaled;
}
double Clock::UnscaledFrameTime() {
    return frames.unscaled;
}
double Clock::GameTime() {
    return frames.game;
}
double Clock::RealTime() {
    return static_cast<double>(RealMicros()) / 1e6;
}
int64_t Clock::MsSinceBoot() {
    if (manual) return manualMicros / 1000 + sleptMs;
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec * int64_t{1000} + time.tv_nsec / 1'000'000;
}
double Clock::Scale() {
    return frames.scale;
}
void Clock::SetScale(double scale) {
    frames.scale = scale > 0 ? scale : 0;
}
int64_t Clock::FrameNumber() {
    return frames.number;
}
int Clock::TargetFrameRate() {
    return frames.target;
}
void Clock::SetTargetFrameRate(int framesPerSecond) {
    frames.target = framesPerSecond > 0 ? framesPerSecond : 60;
}

void Clock::BeginFrame(double realSeconds) {
    Pass(realSeconds);
    ++frames.number;
    frames.unscaled = realSeconds;
    frames.scaled = realSeconds * frames.scale;
    frames.game += frames.scaled;
}

int64_t Clock::DeviceMs() {
    if (manual) return manualStartMs + manualMicros / 1000 + shiftMs;
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() + shiftMs;
}

int Clock::ZoneOffsetSeconds(int64_t utcMs) {
    return static_cast<int>(LocalParts(utcMs).tm_gmtoff);
}

LocalDate Clock::ToLocal(int64_t utcMs) {
    std::tm t = LocalParts(utcMs);
    return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday};
}

int64_t Clock::NextLocalMidnight(int64_t afterUtcMs) {
    std::tm day = LocalParts(afterUtcMs);
    std::tm next{};
    next.tm_year = day.tm_year, next.tm_mon = day.tm_mon, next.tm_mday = day.tm_mday + 1, next.tm_isdst = -1;
    int64_t midnight = static_cast<int64_t>(mktime(&next)) * 1000;
    // Some zones change their summer time at midnight, which then is missing or comes twice: take the day's first
    // instant.
    constexpr int64_t hour = 3600'000;
    LocalDate today = ToLocal(afterUtcMs);
    if (ToLocal(midnight).SameDay(today)) return midnight + hour;
    if (midnight - hour > afterUtcMs && !ToLocal(midnight - hour).SameDay(today)) return midnight - hour;
    return midnight;
}

void Clock::UseManual(int64_t startUtcMs, const char* zone) {
    if (!manual) {
        const char* now = std::getenv("TZ");
        systemZone = now ? std::optional<std::string>(now) : std::nullopt;
    }
    SetZone(zone);
    manualStartMs = startUtcMs;
    manualMicros = 0;
    shiftMs = sleptMs = 0;
    manual = true;
}

void Clock::UseSystem() {
    if (!manual.exchange(false)) return;
    SetZone(systemZone ? systemZone->c_str() : nullptr);
    shiftMs = 0;
}

void Clock::Shift(int64_t ms) {
    shiftMs += ms;
}
void Clock::Sleep(double seconds) {
    const int64_t ms = std::llround(seconds * 1e3);
    sleptMs += ms;
    Shift(ms);
}
void Clock::PassPaused(double seconds) {
    Pass(seconds);
}

}
