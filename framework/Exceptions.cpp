/*
 * Puts together the texts of the framework's exceptions. GetResourceString looks up a template by
 * key and fills in the values; DefaultMessage uses it to name a class, and the Message overrides
 * add a second line with the detail, if they were given one.
 */
#include "framework/Exceptions.h"

#include "engine/core/Format.h"

namespace Zavel {

static std::string TemplateOf(std::string_view key) {
    static constexpr struct {
        std::string_view key;
        const char* text;
    } templates[] = {
        {"Arg_Exception", "已發生類型 '{0}' 的例外狀況。"},
        {"Arg_OneValue", "{0}, {1}: '{2}'。"},
        {"Arg_DoubleValue", "{0}, {1}: '{2}', {3}: '{4}'。"},
        {"PacketError", "回傳封包錯誤，封包編號: {0}、錯誤碼: {1}"},
    };
    for (const auto& entry : templates)
        if (entry.key == key) return entry.text;
    // An unknown key yields a text that names it instead of a failure. The key is filled in here
    // because the caller's values don't contain it.
    return Format("Exception錯誤，檢查 ResourceStringData Dictionary, key: '{0}'", key);
}

std::string ZVEnvironment::GetResourceString(std::string_view key, const ValueList& values) {
    return Format(TemplateOf(key), values);
}

std::string ZVException::DefaultMessage(const char* className) {
    return ZVEnvironment::GetResourceString("Arg_Exception", {className});
}

namespace Exceptions {

// `detail` holds three values in the order of the template: what went wrong, a label, and the name
// shown in quotes.
static std::string WithDetail(const std::string& message, const ValueList& detail) {
    return message + ZVEnvironment::NewLine + ZVEnvironment::GetResourceString("Arg_OneValue", detail);
}

std::string ConstructorException::Message() const {
    // Made without a class, it has no detail to add.
    if (!m_ClassType) return ZVException::Message();
    return WithDetail(ZVException::Message(),
                      {"進行建構式失敗，檢查傳入參數", "類別名稱", TypeName(*m_ClassType)});
}

std::string SendFuncException::Message() const {
    // Tests whether a name was given at all; an empty one still gets its line.
    if (!m_FuncName) return ZVException::Message();
    return WithDetail(ZVException::Message(), {"物件無此方法", "方法名稱", *m_FuncName});
}

}  // namespace Exceptions
}  // namespace Zavel
