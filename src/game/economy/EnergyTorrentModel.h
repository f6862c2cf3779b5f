#pragma once
// The energy multiplier: while it is on, suitable producers cost two, four or eight times the energy and give better
// items. Eightfold is there only during its event.
#include "framework/Game.h"
#include "framework/Manager.h"
#include "framework/Presence.h"

namespace Sdk {
class StorageEnergyTorrent;
}

namespace Game {

class EnergyTorrentModel : public Manager<EnergyTorrentModel> {
public:
    int GetMultiply() const;  // 1, 2, 4 or 8
    bool IsOpen() const { return GetMultiply() > 1; }
    bool IsOpenx8() const { return GetMultiply() == 8; }
    // By level, or earlier for those who have paid enough.
    bool IsUnlock() const;
    bool IsUnlock4Multiply() const;

    void SetMultiply();  // the button: 1, 2, 4 and round again
    void SetMultiplyX8() { Set(8); }
    void SetMultiplyX4();  // for a lesson, which ends at 1; whoever leaves in its midst comes back to their own factor
    void SetOpenState();   // the switch: on or off
    void SetCloseStateX8();
    void ReSeStateX8();

    // The time of the eightfold mode, in milliseconds of the server.
    void SetX8EndTime(int64_t time);
    bool HasX8EndTime() const;
    int64_t GetLeftTime() const;

    // The introduction, shown once. CanShowUI opens it when it is due.
    void RecordShowStart();
    bool IsShowStart() const;
    bool CanShowUI();

private:
    static StorageEnergyTorrent& Saved();
    void Set(int multiply);

    OfPlayer<int> inLesson;  // the factor while a lesson goes on, else 0
};

}

extern template class Framework::Manager<Game::EnergyTorrentModel>;
