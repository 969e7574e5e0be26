/*
 * Composes the exception's text from the base message and, on a new line, a resource string filled
 * in with the assembly and type names.
 */
#include "net/wire/DeserializeTypeException.h"

namespace Zavel::Exceptions {

std::string DeserializeTypeException::Message() const {
    std::string message = ZVException::Message();
    if (m_AssemblyName.empty() || m_TypeName.empty()) return message;
    return message + ZVEnvironment::NewLine +
           ZVEnvironment::GetResourceString("Arg_DoubleValue", {"檢查 物件類型名稱", "Assembly_Name",
                                                                m_AssemblyName, "Type_Name", m_TypeName});
}

}  // namespace Zavel::Exceptions
