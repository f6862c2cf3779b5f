#pragma once
// A wrapper stands for the value it holds: a field of a record is used like a plain int or text. Functions that take
// a value of any type ask for this mark, so that they see the value and not its wrapper.

namespace Platform {

template <class T>
concept Wrapper = requires {
    typename T::Wrapped;
};

}
