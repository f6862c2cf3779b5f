#pragma once
// The windows in which a season sells itself. Buying happens in the store; these close when the goods are collected.
#include <initializer_list>
#include <string>

#include "events/kit/views/EventWindow.h"
#include "events/passes/BattlePassModel.h"

namespace Game {

// Ends an offer with its season, and after a purchase.
template <class Arguments = NoArgs>
class PassOfferWindow : public EventWindow<Arguments> {
protected:
    void FollowSale(BattlePassModel& season);
};

// The tiers side by side.
struct PassOfferArgs {
    int source = 1;  // 2 is the shop
};
class UIPopupBattlePassBuyNew : public PassOfferWindow<PassOfferArgs> {
public:
    void PrivateAwake() override;

    static bool CanShowUIWithOutOpenWindow(const BattlePassModel& season) { return season.IsForSale(); }
    static bool CanShowUIWithOpenWindow(const BattlePassModel& season);

private:
    void OnOpen() override;
    void ShowCard(const char* card, BuyType tier, std::initializer_list<const char*> slots);
    Routine ScrollViewAnim();
};

// The way from a bought tier to the best one.
class UIPopupBattlePassBuyNewUltimate : public PassOfferWindow<> {
public:
    void PrivateAwake() override;
    // Opens it once a day while it is on offer, if no other offer has had the sitting's turn.
    static bool CanShow(const BattlePassModel& season);

private:
    void OnOpen() override;
};

// More days for the season. Nothing opens it, and nothing sells them yet.
class UIPopupBattlePassAddDayController : public EventWindow<> {
public:
    void PrivateAwake() override;

private:
    void OnOpen() override;
};

// The goods of the upgrade with the bonus on points that comes with it.
ResList UpgradeWithBonus(const BattlePassModel& season);

// What a bonus on points looks like: 50 per cent are "x1.5".
std::string BonusText(int percent);

}
