#pragma once
// The energy multiplier: while it is on, suitable producers cost two, four or eight times the energy and give better
// items. Eightfold is there only during its event.
#include "framework/Game.h"
#include "framework/Manager.h"
#include "framework/Presence.h"
#include "tutorial/GuideTypes.h"

namespace Sdk {
class StorageEnergyTorrent;
}

namespace Game {

class EnergyTorrentModel : public Manager<EnergyTorrentModel> {
public:
    // In these the player only tries the multiplier. It stays at x1 when they end there; whoever skips a lesson or
    // leaves in its midst comes back to their own factor.
    static constexpr GuideTargetType lessons[] = {GuideTargetType::EnergyTorrent1, GuideTargetType::EnergyTorrent2,
                                                  GuideTargetType::EnergyTorrent3, GuideTargetType::EnergyTorrent4,
                                                  GuideTargetType::EnergyTorrent5, GuideTargetType::EnergyTorrent7};

    int GetMultiply() const { return *inLesson > 0 ? *inLesson : OwnMultiply(); }  // 1, 2, 4 or 8
    bool IsOpen() const { return GetMultiply() > 1; }
    bool IsOpenx8() const { return GetMultiply() == 8; }
    // By level, or earlier for those who have paid enough.
    bool IsUnlock() const;
    bool IsUnlock4Multiply() const;

    void SetMultiply();  // the button: 1, 2, 4 and round again
    void SetMultiplyX8() { Set(8); }
    void SetMultiplyX4() { Set(4); }
    void SetOpenState();  // the switch: on or off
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

    void OnCreate() override;

private:
    static StorageEnergyTorrent& Saved();
    static int OwnMultiply();
    void Set(int multiply);

    OfPlayer<int> inLesson;  // the factor that the player tries, else 0
};

}

extern template class Framework::Manager<Game::EnergyTorrentModel>;
