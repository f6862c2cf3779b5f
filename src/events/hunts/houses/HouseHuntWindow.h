#pragma once
#include "events/hunts/houses/HouseHunt.h"
#include "events/kit/views/EventWindow.h"

namespace Game {

class HouseView;

// The house in play, the tools, the way to the last house, and what the key is worth. It shows one search at a time.
// Only the house in play is built.
class HouseHuntWindow : public EventWindow<> {
public:
    HouseHunt& GetHunt() const { return Owner<HouseHunt>(); }
    bool IsSearching() const { return isSearching; }

private:
    void PrivateAwake() override;
    void OnOpen() override;

    void ShowTools();
    void ShowProgress();
    void ShowLastPrizes();
    void BuildHouse();
    void Teach();

    // --- One search

    void OnPlaceTapped(int place);
    void Search(int place);
    void Uncover(const HouseFind& find);
    void FlyKey(const HouseFind& find);
    void ShowPrizes(const HouseFind& find);
    void CelebrateEnd();
    Routine GoToNextHouse();

    Ref<HouseView> house;
    bool isSearching = false;
    Busy busy;  // from the key to the next house
};

}
