#pragma once
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "platform/data/Field.h"

namespace Game {

// The client's own view of a purchase. The server's enumeration of the same name has other numbers.
enum class PaymentStatus : int { PREPARED, BEFORE_VERIFIED, VERIFIED, VERIFYFAILED, FULFILLED };

// The saved record of one product's purchase, from its preparation on the server until its fulfilment.
struct UnfulfilledPayment {
    Field<std::string> PaymentId{"PaymentId"};  // empty when the store reported a purchase that this device never began
    Field<std::string> ProductId{"ProductId"};
    Field<std::string> TransactionId{"TransactionId"};
    Field<PaymentStatus> Status{"Status"};
    Field<std::string> Receipt{"Receipt"};    // empty until the store has charged
    Field<std::string> UserData{"UserData"};  // the shop row's id
    Field<bool> pending{"pending"};           // nobody waits for it, so the periodic check takes it up
};

// Whose purchase a record is. The records stay on the device when another player signs in.
struct PaymentOwner {
    Field<uint64_t> player{"player"};    // for whom the payment was prepared
    Field<bool> isGranted{"isGranted"};  // its goods are in that player's save
    // The numbers under which the store keeps it and the purchase before it, which a slow store may still report. They
    // are empty in older records.
    Field<std::string> order{"order"}, orderBefore{"orderBefore"};
};

// Raised through EventManager.
struct IAPInitialized {};
struct UnfulfilledPaymentPending {
    UnfulfilledPayment data;
};

}
