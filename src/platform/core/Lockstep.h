#pragma once
// For tests and play scripts: while a Lockstep exists, nothing runs beside the frames. Work for workers and HTTP
// transfers are done one after another before the next frame, so a run repeats exactly however busy the machine is.
// Delays and timeouts of requests count in the time of the frames.

namespace Platform {

class Lockstep {
public:
    Lockstep();
    ~Lockstep();
    Lockstep(const Lockstep&) = delete;
    Lockstep& operator=(const Lockstep&) = delete;

    static bool IsOn();
};

}
