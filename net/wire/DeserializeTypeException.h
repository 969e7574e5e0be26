// A received class name that stands for no record of the protocol.
#pragma once

#include "engine/core/Errors.h"

namespace Zavel::Exceptions {

class DeserializeTypeException : public Exception {
public:
    DeserializeTypeException(std::string assemblyName, std::string typeName)
        : Exception("no record"), m_AssemblyName(std::move(assemblyName)), m_TypeName(std::move(typeName)) {}

private:
    std::string m_AssemblyName;
    std::string m_TypeName;
};

}  // namespace Zavel::Exceptions
