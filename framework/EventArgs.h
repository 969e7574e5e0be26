// What an event delivers when it is one value: a new state of something, or data that has arrived.
#pragma once

#include <utility>

namespace Zavel::Events {

template <class T>
class ValueChangeEventArgs {
public:
    explicit ValueChangeEventArgs(T value) : m_Value(std::move(value)) {}
    const T& Value() const { return m_Value; }

private:
    T m_Value;
};

template <class T>
class DataEventArgs {
public:
    explicit DataEventArgs(T value) : m_Value(std::move(value)) {}
    const T& Value() const { return m_Value; }

private:
    T m_Value;
};

}  // namespace Zavel::Events
