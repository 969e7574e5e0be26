// What goes to the server and what comes back, one of each on every connection: RequestInfo and ReturnData.
#pragma once

#include "net/wire/Wire.h"

struct RequestInfo {
    int32_t _Type1 = 0;  // server kind
    int32_t _Type2 = 0;  // server system
    int32_t _Type3 = 0;  // purpose id of the operation
    int32_t _ServerId = 0;
    int64_t _UserId = 0;
    std::string _SessionKey;
    int64_t _RequestNumber = 0;  // pairs the answer with the request
    WireObject _RequestObject;

    RequestInfo() = default;
    // Draws a new request number, which is never 0. Sent again, an envelope keeps it.
    RequestInfo(int32_t type1, int32_t type2, int32_t type3, int64_t userId, int32_t serverId,
                std::string sessionKey, WireObject requestObject);
    WIRE(RequestInfo, property(_Type1), property(_Type2), property(_Type3), property(_ServerId),
         property(_UserId), property(_SessionKey), property(_RequestNumber), plain(_RequestObject))
};

// The flags are 1 when there is news of their kind.
struct ReturnData {
    int32_t _Type1 = 0, _Type2 = 0, _Type3 = 0;  // as in the request
    int32_t _TaskCheck = 0;                      // tasks have moved on
    int32_t _MiningCheck1 = 0;                   // mining site 1001 can be collected
    int32_t _MiningCheck2 = 0;                   // mining site 1002 can be collected
    int32_t _FreeCachapon = 0;
    int32_t _IllustratedbookCheck = 0;  // a reward of the collection book is waiting
    int32_t _SendReward = 0;            // a mission's reward is waiting
    int32_t _Message = 0;
    int64_t _RequestNumber = 0;  // 0: a failure of the server that answers no request
    int32_t _CommondityId = 0;   // a shop's commodity to offer; 0: none
    int32_t _ErrorCode = 0;      // 0: success
    WireObject _ReturnObject;
    WIRE(ReturnData, property(_Type1), property(_Type2), property(_Type3), property(_TaskCheck),
         property(_MiningCheck1), property(_MiningCheck2), property(_FreeCachapon),
         property(_IllustratedbookCheck), property(_SendReward), property(_Message), property(_RequestNumber),
         property(_CommondityId), plain(_ErrorCode), plain(_ReturnObject))
};

namespace Zavel::Net {

// What a connection reads of its envelopes, whichever type they have.
template <class T>
class IPacketEqualityComparer {
public:
    virtual ~IPacketEqualityComparer() = default;
    virtual int32_t GetType3(const T& packet) const = 0;
    virtual int32_t GetTaskCheck(const T& packet) const = 0;
    virtual int64_t GetRequestNumber(const T& packet) const = 0;
    virtual int32_t GetIdHashCode(const T& packet) const = 0;
    virtual int32_t GetErrorCode(const T& packet) const = 0;
    virtual WireObject GetPacketData(const T& packet) const = 0;
};

}  // namespace Zavel::Net

class RequsetInfotEqualityComparer : public Zavel::Net::IPacketEqualityComparer<RequestInfo> {
public:
    int32_t GetType3(const RequestInfo& packet) const override { return packet._Type3; }
    int32_t GetTaskCheck(const RequestInfo&) const override { return 0; }
    int64_t GetRequestNumber(const RequestInfo& packet) const override { return packet._RequestNumber; }
    int32_t GetIdHashCode(const RequestInfo& packet) const override;
    int32_t GetErrorCode(const RequestInfo&) const override { return 0; }
    WireObject GetPacketData(const RequestInfo& packet) const override { return packet._RequestObject; }
};

class ReturnDataEqualityComparer : public Zavel::Net::IPacketEqualityComparer<ReturnData> {
public:
    int32_t GetType3(const ReturnData& packet) const override { return packet._Type3; }
    int32_t GetTaskCheck(const ReturnData& packet) const override { return packet._TaskCheck; }
    int64_t GetRequestNumber(const ReturnData& packet) const override { return packet._RequestNumber; }
    int32_t GetIdHashCode(const ReturnData& packet) const override;
    int32_t GetErrorCode(const ReturnData& packet) const override { return packet._ErrorCode; }
    WireObject GetPacketData(const ReturnData& packet) const override { return packet._ReturnObject; }
};
