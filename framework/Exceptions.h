// The framework's own failures, all ZVExceptions, and the templates that their messages and the log lines of
// refused packets are made of. One made without a message names its class.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Errors.h"
#include "engine/core/Value.h"

namespace Zavel {

class ZVEnvironment {
public:
    // The template of that name filled with the values: Arg_Exception, Arg_OneValue, Arg_DoubleValue,
    // PacketError. An unknown name gives a text that says so.
    static std::string GetResourceString(std::string_view key, const ValueList& values);
    static constexpr const char* NewLine = "\r\n";
};

class ZVException : public Exception {
public:
    ZVException() : ZVException(DefaultMessage("ZVException")) {}
    explicit ZVException(std::string message, std::exception_ptr inner = nullptr)
        : Exception(std::move(message), std::move(inner)) {}

protected:
    static std::string DefaultMessage(const char* className);
};

namespace Exceptions {

// A hosted service has no constructor for the arguments it was added with.
class ConstructorException : public ZVException {
public:
    ConstructorException() : ConstructorException(DefaultMessage("ConstructorException")) {}
    explicit ConstructorException(std::string message, std::exception_ptr inner = nullptr)
        : ZVException(std::move(message), std::move(inner)) {}
    explicit ConstructorException(const std::type_info& classType)
        : ConstructorException(DefaultMessage("ConstructorException"), classType) {}
    ConstructorException(std::string message, const std::type_info& classType,
                         std::exception_ptr inner = nullptr)
        : ZVException(std::move(message), std::move(inner)), m_ClassType(&classType) {}
    std::string Message() const override;

private:
    const std::type_info* m_ClassType = nullptr;
};

// No hosted service has an operation of that name.
class SendFuncException : public ZVException {
public:
    SendFuncException() : ZVException(DefaultMessage("SendFuncException")) {}
    SendFuncException(std::string message, std::exception_ptr inner)
        : ZVException(std::move(message), std::move(inner)) {}
    explicit SendFuncException(std::string funcName)
        : SendFuncException(DefaultMessage("SendFuncException"), std::move(funcName)) {}
    SendFuncException(std::string message, std::string funcName, std::exception_ptr inner = nullptr)
        : ZVException(std::move(message), std::move(inner)), m_FuncName(std::move(funcName)) {}
    std::string Message() const override;

private:
    std::optional<std::string> m_FuncName;
};

class ZVWebRequestException : public ZVException {
public:
    ZVWebRequestException() : ZVException(DefaultMessage("ZVWebRequestException")) {}
    explicit ZVWebRequestException(std::string message, int errorCode = 0, std::exception_ptr inner = nullptr)
        : ZVException(std::move(message), std::move(inner)), m_ErrorCode(errorCode) {}
    int ErrorCode() const { return m_ErrorCode; }

private:
    int m_ErrorCode = 0;
};

// A failure of the store, with the store's own reason.
template <class Reason>
class StoreException : public ZVException {
public:
    explicit StoreException(std::string message, Reason reason = {}, std::exception_ptr inner = nullptr)
        : ZVException(std::move(message), std::move(inner)), m_PurchaseFailed(reason) {}
    StoreException(std::string message, std::exception_ptr inner)
        : StoreException(std::move(message), Reason{}, std::move(inner)) {}
    Reason PurchaseFailed() const { return m_PurchaseFailed; }

private:
    Reason m_PurchaseFailed;
};

// The first eight are the store's, NoProductNumber is ours: the product isn't for sale.
enum class ZVPurchaseFailureReason {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
    NoProductNumber,
};

class BuyProductException : public StoreException<ZVPurchaseFailureReason> {
public:
    using ZVPurchaseFailureReason = Exceptions::ZVPurchaseFailureReason;
    using StoreException::StoreException;
    BuyProductException() : BuyProductException(ZVPurchaseFailureReason{}) {}
    explicit BuyProductException(ZVPurchaseFailureReason reason)
        : StoreException(DefaultMessage("BuyProductException"), reason) {}
    // With the number that a store gives its reason.
    explicit BuyProductException(int purchaseFailedId)
        : BuyProductException(ZVPurchaseFailureReason(purchaseFailedId)) {}
    BuyProductException(std::string message, int purchaseFailedId, std::exception_ptr inner = nullptr)
        : StoreException(std::move(message), ZVPurchaseFailureReason(purchaseFailedId), std::move(inner)) {}
};

enum class InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };

class InitializePurchaseException : public StoreException<InitializationFailureReason> {
public:
    using StoreException::StoreException;
    InitializePurchaseException() : InitializePurchaseException(InitializationFailureReason{}) {}
    explicit InitializePurchaseException(InitializationFailureReason reason)
        : StoreException(DefaultMessage("InitializePurchaseException"), reason) {}
};

}  // namespace Exceptions
}  // namespace Zavel
