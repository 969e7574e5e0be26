/*
 * Sends letters through MailController to a small SMTP server on the loopback address, which runs
 * in a thread of its own. The server goes through a fixed list of answers, one for each command,
 * and keeps what the client said. A test waits for the task first, and only then reads the record
 * through Heard, which joins the thread.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/core/Bytes.h"
#include "framework/mail/MailController.h"

using namespace Zavel::Net::Mail;

namespace {

// Takes one mail and keeps all that was said to it.
class SmtpServer {
public:
    SmtpServer() {
        _listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_listener, reinterpret_cast<sockaddr*>(&address), size);
        // Listening starts before the thread does, so a client that connects early waits in the
        // queue instead of being turned away.
        listen(_listener, 1);
        // The address was bound with port zero, which lets the system choose a free one; this call
        // tells which.
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        _thread = std::thread([this] { Serve(accept(_listener, nullptr, nullptr)); });
    }
    std::string Heard() {
        // On Linux this makes a blocked accept return, so that the join needn't wait for a client.
        // Serve then gets -1, its read fails and its loop ends.
        shutdown(_listener, SHUT_RDWR);  // nobody may have come
        if (_thread.joinable()) _thread.join();
        return _heard;
    }
    ~SmtpServer() {
        Heard();
        close(_listener);
    }
    int port = 0;

private:
    void Serve(int connection) {
        auto say = [&](std::string_view text) { (void)!write(connection, text.data(), text.size()); };
        say("220 ready\r\n");
        // To EHLO, AUTH and the credentials, the sender, two recipients, DATA, the letter, and QUIT.
        std::deque<std::string> answers = {
            "250-here\r\n250 AUTH PLAIN", "334 ", "235", "250", "250", "250", "354", "250", "221"};
        char data[4096];
        for (ssize_t count; !answers.empty() && (count = read(connection, data, sizeof data)) > 0;) {
            _heard.append(data, size_t(count));
            // With two answers left the letter itself is arriving, perhaps in several reads. It is
            // answered only once the line with the single dot has come; an earlier answer would
            // put the script out of step.
            if (answers.size() == 2 && !_heard.ends_with("\r\n.\r\n")) continue;
            say(answers.front() + "\r\n");
            answers.pop_front();
        }
        close(connection);
    }
    int _listener;
    std::thread _thread;
    std::string _heard;
};

// No engine loop runs here, so the test has to do the main thread's queued work itself until the
// task is done.
void Finish(const Task<>& task) {
    while (!task.Completed()) MainThread::Drain();
}

const Letter kLetter = {"a@example.com",
                        "小火龍",
                        {"b@example.com", "c@example.com"},
                        "A subject of 龍龍龍龍龍龍龍龍龍龍龍龍龍龍龍龍龍龍",
                        "<b>龍</b>"};

}  // namespace

TEST(Mail, TravelsWithEncodedHeadersToAll) {
    SmtpServer server;
    // Mail has to ignore the proxy of the environment; if it went through this one, the sending
    // would fail.
    setenv("all_proxy", "http://127.0.0.1:9", 1);  // where nobody answers
    // The final false permits a login without TLS, which the default refuses, as the next test
    // shows.
    auto sent = MailController::SendAsync({"127.0.0.1", server.port, "me", "secret", false}, kLetter);
    Finish(sent);
    unsetenv("all_proxy");
    // Rethrows what went wrong in the task. The variable is unset before, so that a failure
    // doesn't leave it to later tests.
    sent.Result();
    std::string heard = server.Heard();
    for (std::string part :
         {"RCPT TO:<b@example.com>", "RCPT TO:<c@example.com>",
          "From: =?UTF-8?B?5bCP54Gr6b6N?= <a@example.com>\r\n", "Subject: =?UTF-8?B?QSBzdWJqZWN0IG9m",
          "?=\r\n =?UTF-8?B?", "text/html; charset=utf-8"})
        EXPECT_NE(heard.find(part), heard.npos) << part;
    EXPECT_NE(heard.find(ToBase64(BytesOf("<b>龍</b>"))), heard.npos);
}

TEST(Mail, NeverLogsInWithoutTls) {
    SmtpServer server;
    auto sent = MailController::SendAsync({"127.0.0.1", server.port, "me", "secret"}, kLetter);
    Finish(sent);
    EXPECT_THROW(sent.Result(), IOException);
    // The record holds only the client's words, so the server's own offer of AUTH can't be found
    // in it.
    EXPECT_EQ(server.Heard().find("AUTH"), std::string::npos);
}

TEST(Mail, RefusesAddressesThatWouldAddHeaders) {
    Letter letter = kLetter;
    // The line break would end the recipient's header and begin another one.
    letter.to = {"b@example.com>\r\nBcc: <d@example.com"};
    auto sent = MailController::SendAsync({"127.0.0.1", 1}, letter);
    Finish(sent);
    EXPECT_THROW(sent.Result(), FormatException);
    try {
        // The empty subject is refused by the call itself and not through a task, hence the try
        // around it.
        MailController::SendGmailAsync("me", "secret", "a@example.com", "me", {"b@example.com"}, "", "text");
        FAIL();
    } catch (const ArgumentNullException& e) {
        EXPECT_EQ(e.Parameter(), "subjecct");
    }
}
