// The failures that the engine's own calls raise. Features catch Exception; the subclasses tell what went
// wrong, and an argument failure names its parameter.
#pragma once

#include <exception>
#include <string>
#include <typeinfo>
#include <utility>

class Exception : public std::exception {
public:
    Exception() = default;
    explicit Exception(std::string message, std::exception_ptr inner = nullptr)
        : _message(std::move(message)), _inner(std::move(inner)) {}

    // The text shown to people and written to logs; subclasses may add details.
    virtual std::string Message() const { return _message; }
    std::exception_ptr Inner() const { return _inner; }
    const char* what() const noexcept final;

private:
    std::string _message;
    std::exception_ptr _inner;
    mutable std::string _what;
};

class ArgumentException : public Exception {
public:
    explicit ArgumentException(std::string message, std::string parameter = {})
        : Exception(std::move(message)), _parameter(std::move(parameter)) {}
    const std::string& Parameter() const { return _parameter; }

private:
    std::string _parameter;
};

// A required argument is missing.
class ArgumentNullException : public ArgumentException {
public:
    explicit ArgumentNullException(const std::string& parameter)
        : ArgumentException("missing argument: " + parameter, parameter) {}
};

class ArgumentOutOfRangeException : public ArgumentException {
public:
    explicit ArgumentOutOfRangeException(const std::string& parameter)
        : ArgumentException("argument out of range: " + parameter, parameter) {}
};

// Something that is none, or has been destroyed, was used.
class NullReferenceException : public Exception {
public:
    explicit NullReferenceException(const std::string& missing) : Exception("none was used: " + missing) {}
    explicit NullReferenceException(const std::type_info& missing);
};

#define SIMPLE_EXCEPTION(name)      \
    class name : public Exception { \
    public:                         \
        using Exception::Exception; \
    }
SIMPLE_EXCEPTION(IndexOutOfRangeException);
SIMPLE_EXCEPTION(KeyNotFoundException);
SIMPLE_EXCEPTION(InvalidOperationException);
SIMPLE_EXCEPTION(InvalidCastException);
SIMPLE_EXCEPTION(FormatException);
SIMPLE_EXCEPTION(OverflowException);
SIMPLE_EXCEPTION(IOException);
SIMPLE_EXCEPTION(TaskCanceledException);
#undef SIMPLE_EXCEPTION

// "UIText" for typeid(UIText): the name as written in the code.
std::string TypeName(const std::type_info& type);
template <class T>
std::string TypeName() {
    return TypeName(typeid(T));
}

// The message of any exception in flight, for logs and popups.
std::string MessageOf(const std::exception_ptr& failure);
