/*
 * Puts routing numbers and the sender's identity around a request record, and checks at program
 * start that no two operations share a purpose.
 */
#include "net/PacketBase.h"

#include <map>

#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

RequestInfo PacketBase::Envelope(int purposeId, WireObject requestData) const {
    ConnectionIdentity sender = KivoClientSocketController::Current()->Shell().Identity();
    // For 21701 the first two numbers are 2 and 17.
    return RequestInfo(int(ServerId(purposeId)), int(SysyemId(purposeId)), purposeId, sender.UserId,
                       sender.ServerId, sender.SessionKey, std::move(requestData));
}

bool AddPurposes(std::string_view family, std::string_view purposes) {
    // Local, so that it exists whichever family's static initializer runs first; shared, so that
    // clashes between families show too.
    static std::map<int, std::string> operations;
    for (const std::string& purpose : Split(purposes, ", ")) {
        auto parts = Split(purpose, " = ");
        std::string operation = std::string(family) + "::" + parts.at(0);
        auto [known, added] = operations.emplace(Parse<int>(parts.at(1)), operation);
        if (!added)
            throw ArgumentException(
                Format("{0} and {1} both have the purpose {2}", known->second, operation, known->first));
    }
    return true;
}
