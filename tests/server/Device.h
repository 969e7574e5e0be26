// Requests as anybody on this machine can send them, without a client that keeps to any rule.
//
//     Device device{server.Port()};
//     device.Begin();
//     auto [code, answer] = device.Ask<ZVRR_MSerialReward>(Purpose::GET_NUMBER, ZVR_MSerialReward{"PICNIC"});
#pragma once

#include <gtest/gtest.h>

#include "net/SocketClient.h"
#include "net/packets/AccountPacket.h"
#include "net/wire/Frame.h"
#include "server/GameServer.h"

// One device: its requests go over a real connection, one after the other.
struct Device {
    int port;
    int64_t user = 0;
    int server = 1;
    std::string session;

    template <class TAnswer, class TPurpose, class TRequest>
    std::pair<int, std::shared_ptr<TAnswer>> Ask(TPurpose purpose, TRequest request) {
        return Send<TAnswer>({2, 1, int(purpose), user, server, session, request});
    }
    template <class TAnswer>
    std::pair<int, std::shared_ptr<TAnswer>> Send(const RequestInfo& request) {
        Zavel::Net::Sockets::SocketClient client("127.0.0.1", port);
        EXPECT_TRUE(client.Connect());
        EXPECT_TRUE(client.Send(MakeFrame(request)));
        FrameReader frame;
        client.Receive([&](std::string_view data) { return !frame.Add(data); });
        auto answer = frame.Envelope().As<ReturnData>();
        return {answer->_ErrorCode, answer->_ReturnObject.As<TAnswer>()};
    }
    // A new account, logged in.
    void Begin() {
        auto account =
            Ask<ZVRR_AccountData>(AccountPacket::NetSysEvt::ACCOUNT_CREATE, ZVR_AccountCreate{}).second;
        user = account->_UserId;
        Login(account->_PW);
    }
    int Login(const std::string& password) {
        auto [code, record] =
            Ask<ZVRR_AccountAUTH>(AccountPacket::NetSysEvt::ACCOUNT_LOGIN, ZVR_AccountLogin{password});
        if (record) session = record->_SessionKey, name = record->_UserName;
        return code;
    }
    std::string name;
};
