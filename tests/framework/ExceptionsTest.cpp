/*
 * Compares, character by character, the messages that the framework's exceptions build from their
 * resource templates, then the codes, reasons and inner exceptions that they carry. The cases are
 * independent: each constructs its exception and reads it back at once.
 */
#include <gtest/gtest.h>

#include "framework/Exceptions.h"

using namespace Zavel;
using namespace Zavel::Exceptions;

TEST(Exceptions, FillTheirTemplates) {
    EXPECT_EQ(ZVEnvironment::GetResourceString("PacketError", {21403, 5}),
              "回傳封包錯誤，封包編號: 21403、錯誤碼: 5");
    // A key without a template doesn't throw but yields a text that names the key.
    EXPECT_EQ(ZVEnvironment::GetResourceString("Missing", {}),
              "Exception錯誤，檢查 ResourceStringData Dictionary, key: 'Missing'");
}

TEST(Exceptions, TellWhatWasMissing) {
    // Without a text of its own, an exception opens with the sentence that names its type. An
    // empty method name still adds the second line, while no name at all adds none.
    struct {
        std::string message;
        const char* expected;
    } cases[] = {
        {SendFuncException("Reload").Message(),
         "已發生類型 'SendFuncException' 的例外狀況。\r\n物件無此方法, 方法名稱: 'Reload'。"},
        {SendFuncException("text", "").Message(), "text\r\n物件無此方法, 方法名稱: ''。"},
        {SendFuncException().Message(), "已發生類型 'SendFuncException' 的例外狀況。"},
        {ConstructorException("text").Message(), "text"},
        {ConstructorException(typeid(ZVException)).what(),
         "已發生類型 'ConstructorException' 的例外狀況。\r\n"
         "進行建構式失敗，檢查傳入參數, 類別名稱: 'Zavel::ZVException'。"},
        {BuyProductException(ZVPurchaseFailureReason::UserCancelled).Message(),
         "已發生類型 'BuyProductException' 的例外狀況。"},
    };
    for (auto& c : cases) EXPECT_EQ(c.message, c.expected);
    EXPECT_EQ(ZVWebRequestException().ErrorCode(), 0);
    // A store may give its reason as a number, or none but what went wrong before.
    EXPECT_EQ(BuyProductException("text", 5).PurchaseFailed(), ZVPurchaseFailureReason::PaymentDeclined);
    auto inner = std::make_exception_ptr(ZVException("before"));
    // Exception pointers are equal only when they refer to the same exception object.
    EXPECT_EQ(BuyProductException("text", inner).Inner(), inner);
    EXPECT_EQ(InitializePurchaseException("text", inner).Inner(), inner);
    EXPECT_EQ(BuyProductException("text", ZVPurchaseFailureReason::NoProductNumber).PurchaseFailed(),
              ZVPurchaseFailureReason::NoProductNumber);
}
