#pragma once
// The program's clocks. They are independent: never subtract a reading of one from a reading of another. Server time
// comes from APIManager.
#include <cstdint>

namespace Platform {

struct LocalDate {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, weekday = 0;  // weekday 0 is Sunday
    bool SameDay(const LocalDate& o) const { return year == o.year && month == o.month && day == o.day; }
};

class Clock {
public:
    // Seconds.
    static double FrameTime();  // scaled length of this frame; never capped
    static double UnscaledFrameTime();
    static double GameTime();  // sum of all scaled frames
    static double RealTime();  // since start; goes on at scale 0 and while paused, but not while the device sleeps
    static double Scale();
    static void SetScale(double scale);  // 0 stops everything that runs on game time
    static int64_t FrameNumber();
    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);

    // Milliseconds that have really passed since the device has started, also while it slept. Nobody can set them.
    static int64_t MsSinceBoot();

    // The device's wall clock.
    static int64_t DeviceMs();                    // UTC milliseconds since 1970
    static int ZoneOffsetSeconds(int64_t utcMs);  // the offset in force at that instant
    static LocalDate ToLocal(int64_t utcMs);
    static int64_t NextLocalMidnight(int64_t afterUtcMs);  // correct across daylight saving changes

    // For the frame loop.
    static void BeginFrame(double realSeconds);  // does not count a preceding pause
    // For tests and play scripts: from now on only BeginFrame and Shift move any clock. A zone may be given as
    // "UTC" or "Europe/Berlin".
    static void UseManual(int64_t startUtcMs, const char* zone = "UTC");
    static void UseSystem();
    static void Shift(int64_t ms);           // moves the device clock alone, as somebody who sets it
    static void Sleep(double seconds);       // as the device does, in which real time stands still
    static void PassPaused(double seconds);  // real time and device clock go on, no frame counts it
};

}
