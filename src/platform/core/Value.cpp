/*
 * Builds text and boxed values and reads the boxed ones back. A list or an object reference goes
 * into a new box, which Unbox recognises by its exact type.
 */
#include "platform/core/Value.h"

namespace Platform {

Value::Value(const char* value) : kind(Kind::Text), text(value) {}
Value::Value(std::string value) : kind(Kind::Text), text(std::move(value)) {}
Value::Value(std::string_view value) : kind(Kind::Text), text(value) {}
Value::Value(List list) : kind(Kind::Boxed), box(new Box<List>(std::move(list))) {}
// Box takes its content only as an rvalue, hence the explicit copy of the const reference.
Value::Value(const Ref<Object>& object) : kind(Kind::Boxed), box(new Box<Ref<Object>>(Ref<Object>(object))) {}

Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

const Value::List* Value::AsList() const {
    return Unbox<List>();
}

Object* Value::Target() const {
    // Null either way: when the value holds no object reference, and when the referenced object is
    // gone.
    const Ref<Object>* object = Unbox<Ref<Object>>();
    return object ? object->Get() : nullptr;
}

}
