#include "net/Envelopes.h"

#include <functional>
#include <random>

WIRE_RECORDS(RequestInfo, ReturnData)

namespace {

// The last eight bytes of a random UUID, the first of them lowest. It carries the UUID's variant in its two
// highest bits, so no number is 0.
int64_t DrawRequestNumber() {
    std::random_device random;
    uint64_t number = uint64_t(random()) << 32 | random();
    return int64_t((number & ~uint64_t{0xC0}) | 0x80);
}

template <class Envelope>
int32_t HashRoute(const Envelope& packet) {
    return int32_t(std::hash<std::string>()(std::to_string(packet._Type1) + "_" +
                                            std::to_string(packet._Type2) + "_" +
                                            std::to_string(packet._Type3)));
}

}  // namespace

RequestInfo::RequestInfo(int32_t type1, int32_t type2, int32_t type3, int64_t userId, int32_t serverId,
                         std::string sessionKey, WireObject requestObject)
    : _Type1(type1),
      _Type2(type2),
      _Type3(type3),
      _ServerId(serverId),
      _UserId(userId),
      _SessionKey(std::move(sessionKey)),
      _RequestNumber(DrawRequestNumber()),
      _RequestObject(std::move(requestObject)) {}

int32_t RequsetInfotEqualityComparer::GetIdHashCode(const RequestInfo& packet) const {
    return HashRoute(packet);
}
int32_t ReturnDataEqualityComparer::GetIdHashCode(const ReturnData& packet) const {
    return HashRoute(packet);
}
