#pragma once
// The server's clock as the device knows it between two answers, and whether that can be relied on. APIManager owns the
// one by which the game runs, and tells it the time of each answer.
#include <cstdint>
#include <optional>

namespace Sdk {

class ServerClock {
public:
    // UTC milliseconds. The device's own clock before the first answer. After that, all hours that have really passed
    // count, also those in which the device slept. A device clock that somebody sets is followed only ahead, and only
    // up to two hours after the last answer.
    uint64_t Now() const;
    // No answer has told the time yet, or nobody has confirmed what it told, or the device's clock has jumped since.
    bool IsInDoubt() const;
    bool HasAnswer() const { return lastDevice != 0; }

    void Hear(uint64_t serverTime);  // from an answer, which may be wrong
    void Set(uint64_t serverTime);   // from whoever knows it
    void TrustDevice(bool isRight) { isDeviceTrusted = isRight; }
    bool IsDeviceTrusted() const { return isDeviceTrusted; }

    // The last answer, by the server's clock and by the device's; 0 before the first.
    uint64_t LastAnswer() const { return lastServer; }
    uint64_t LastAnswerByDevice() const { return lastDevice; }

private:
    // Milliseconds since the last answer.
    int64_t PassedByDevice() const;
    int64_t ReallyPassed() const;
    bool HasJumped() const;

    uint64_t lastServer = 0, lastDevice = 0;
    int64_t lastSinceBoot = 0;
    // When the device has started, by the server's clock: all right answers tell the same.
    std::optional<int64_t> bootTime;  // none before an answer is certain
    struct Doubt {
        int64_t boot, since;
    };
    std::optional<Doubt> doubted;        // the answers that say something else, and when the first of them came
    mutable bool isDeviceWrong = false;  // so that it is logged once
    bool isDeviceTrusted = false;
};

}
