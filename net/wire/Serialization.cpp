/*
 * Maps the class name in a received stream to the record that may be built for it, and ends the
 * decoding when there is none. StreamReader asks the one shared binder for each class description.
 */
#include "net/wire/Serialization.h"

#include "net/wire/DeserializeTypeException.h"
#include "net/wire/Format.h"

namespace Zavel::Runtime::Serializations {

const ZVSerializationBinder& Serialization::Binder() {
    static const ZVSerializationBinder binder;
    return binder;
}

void ZVSerializationBinder::Add(std::string key, const WireClass& value) {
    // Only the address is kept, so the record must outlive the binder.
    if (!m_SerializationType.emplace(std::move(key), &value).second)
        throw ArgumentException("a type of that name is already there", "key");
}

const WireClass* ZVSerializationBinder::BindToType(std::string_view assemblyName,
                                                   std::string_view typeName) const {
    // Under the system library only the untyped list passes; any other name goes to the exception
    // without a look at the records.
    if (assemblyName == kSystemLibrary) {
        if (typeName == kListClass) return nullptr;
    } else if (auto own = m_SerializationType.find(typeName); own != m_SerializationType.end()) {
        return own->second;
    } else if (const WireClass* record = WireClass::Find(typeName)) {
        return record;
    }
    throw Exceptions::DeserializeTypeException(std::string(assemblyName), std::string(typeName));
}

}  // namespace Zavel::Runtime::Serializations
