#pragma once
// What the store model tells analytics about a purchase.
#include <string>

#include "framework/Game.h"
#include "platform/device/Billing.h"

namespace Config {
struct TableShop;
}
namespace Protocol {
enum CommonMonetizationIAPEventType : int;
enum CommonMonetizationIAPEventFailedReason : int;
}

namespace Game {

class PurchaseReports {
public:
    void Clicked(const Config::TableShop& row) const;
    void TakeResult(const std::string& productId, const std::string& transactionId);
    void Succeeded(const Config::TableShop& row) const;
    void Failed(const Config::TableShop& row, StoreFailureReason reason) const;

    static void Paid(const Config::TableShop& row);
    static void Bought(const Config::TableShop& row, const std::string& source);  // only some kinds are reported
    static void SendTaskInfoBI();                                                 // the orders that are open now

private:
    // The context of the last result. The next click reports it as it stands.
    struct IAPBIPara {
        std::string data1, data2, data3, productId, transactionId;
    };
    void Send(Protocol::CommonMonetizationIAPEventType type, Protocol::CommonMonetizationIAPEventFailedReason reason,
              const std::string& productId, std::vector<std::string> moreParams) const;

    IAPBIPara context;
};

}
