// A received class name that stands for no record of the protocol.
#pragma once

#include "framework/Exceptions.h"

namespace Zavel::Exceptions {

class DeserializeTypeException : public ZVException {
public:
    DeserializeTypeException(std::string assemblyName, std::string typeName)
        : ZVException(DefaultMessage("DeserializeTypeException")),
          m_AssemblyName(std::move(assemblyName)),
          m_TypeName(std::move(typeName)) {}
    // Names both, unless one of them is empty.
    std::string Message() const override;

private:
    std::string m_AssemblyName;
    std::string m_TypeName;
};

}  // namespace Zavel::Exceptions
