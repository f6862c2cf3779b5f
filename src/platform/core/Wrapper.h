#pragma once
// A wrapper, such as a record field, acts like the value it holds. Generic functions test for this concept to unwrap
// it.

namespace Platform {

template <class T>
concept Wrapper = requires {
    typename T::Wrapped;
};

}
