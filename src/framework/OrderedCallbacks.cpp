#include "framework/OrderedCallbacks.h"

namespace Framework::Detail {

OrderedLists::OrderedLists() = default;
OrderedLists::OrderedLists(const OrderedLists&) = default;
OrderedLists& OrderedLists::operator=(const OrderedLists&) = default;
OrderedLists::~OrderedLists() = default;

Platform::Detail::AnyCallbackList& OrderedLists::operator[](int order) {
    return lists[order];
}

}
