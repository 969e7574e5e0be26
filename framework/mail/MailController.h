// Sends a mail through a submission server, which must offer TLS before it gets the login.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Task.h"

namespace Zavel::Net::Mail {

struct Letter {
    std::string address, displayName;  // the sender
    std::vector<std::string> to;
    std::string subject, body;  // the body is HTML
};

struct SubmissionServer {
    std::string host;
    int port = 587;
    std::string userName, password;
    bool tls = true;
};

class MailController {
public:
    static constexpr const char* GoogleHost = "smtp.gmail.com";
    static constexpr int GooglePort = 587;

    // `completed` hears of the end too, with the failure if there was one.
    static Task<> SendGmailAsync(const std::string& userName, const std::string& password,
                                 const std::string& address, const std::string& displayName,
                                 const std::vector<std::string>& toAddressList, const std::string& subjecct,
                                 const std::string& body,
                                 std::function<void(std::exception_ptr)> completed = {});
    static Task<> SendAsync(SubmissionServer server, Letter letter);
};

}  // namespace Zavel::Net::Mail
