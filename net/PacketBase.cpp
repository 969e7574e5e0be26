#include "net/PacketBase.h"

RequestInfo PacketBase::Envelope(int purposeId, WireObject requestData) const {
    ConnectionIdentity sender = KivoClientSocketController::Current()->Shell().Identity();
    return RequestInfo(int(_server), int(_system), purposeId, sender.UserId, sender.ServerId,
                       sender.SessionKey, std::move(requestData));
}
