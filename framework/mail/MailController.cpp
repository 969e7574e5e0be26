#include "framework/mail/MailController.h"

#include <curl/curl.h>

#include "engine/core/Bytes.h"
#include "engine/core/Text.h"

namespace Zavel::Net::Mail {

namespace {

// Any text in a header, in pieces that each fit a line and end between two characters.
std::string EncodedWords(std::string_view text) {
    std::string words, piece;
    while (!text.empty()) {
        std::string_view rest = text;
        TakeCharacter(rest);
        piece += text.substr(0, text.size() - rest.size());
        text = rest;
        if (piece.size() > 40 || text.empty())
            words += (words.empty() ? "=?UTF-8?B?" : "\r\n =?UTF-8?B?") +
                     ToBase64(BytesOf(std::exchange(piece, {}))) + "?=";
    }
    return words;
}

std::string Bracketed(const std::string& address) {
    bool plain = std::none_of(address.begin(), address.end(),
                              [](char c) { return uint8_t(c) <= ' ' || c == '<' || c == '>'; });
    if (!plain || address.empty()) throw FormatException("no mail address: " + address);
    return "<" + address + ">";
}

template <auto Free>
struct Freeing {
    template <class T>
    void operator()(T* held) const {
        Free(held);
    }
};

class StringList {
public:
    void Add(const std::string& text) { _list = curl_slist_append(_list, text.c_str()); }
    ~StringList() { curl_slist_free_all(_list); }
    curl_slist* Get() const { return _list; }

private:
    curl_slist* _list = nullptr;
};

void Send(const SubmissionServer& server, const Letter& letter) {
    std::unique_ptr<CURL, Freeing<curl_easy_cleanup>> session(curl_easy_init());
    std::unique_ptr<curl_mime, Freeing<curl_mime_free>> content(curl_mime_init(session.get()));
    StringList recipients, headers;
    std::vector<std::string> to;
    for (const std::string& address : letter.to) recipients.Add(to.emplace_back(Bracketed(address)));
    std::string from = Bracketed(letter.address);
    headers.Add("From: " + EncodedWords(letter.displayName) + " " + from);
    headers.Add("To: " + Join(",\r\n ", to));
    headers.Add("Subject: " + EncodedWords(letter.subject));
    curl_mimepart* body = curl_mime_addpart(content.get());
    curl_mime_data(body, letter.body.data(), letter.body.size());
    curl_mime_type(body, "text/html; charset=utf-8");
    curl_mime_encoder(body, "base64");

    char reason[CURL_ERROR_SIZE] = "";
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(session.get(), option, value); };
    std::string url = "smtp://" + server.host + ":" + std::to_string(server.port);
    set(CURLOPT_URL, url.c_str());
    if (server.host == "127.0.0.1") set(CURLOPT_PROXY, "");  // which would look for it on its own machine
    set(CURLOPT_USE_SSL, long(server.tls ? CURLUSESSL_ALL : CURLUSESSL_NONE));
    set(CURLOPT_USERNAME, server.userName.c_str());
    set(CURLOPT_PASSWORD, server.password.c_str());
    set(CURLOPT_MAIL_FROM, from.c_str());
    set(CURLOPT_MAIL_RCPT, recipients.Get());
    set(CURLOPT_HTTPHEADER, headers.Get());
    set(CURLOPT_MIMEPOST, content.get());
    set(CURLOPT_ERRORBUFFER, reason);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TIMEOUT, 100L);
    CURLcode code = curl_easy_perform(session.get());
    if (code != CURLE_OK)
        throw IOException(std::string("mail not sent: ") + (*reason ? reason : curl_easy_strerror(code)));
}

Task<> SendAndTell(SubmissionServer server, Letter letter,
                   std::function<void(std::exception_ptr)> completed) {
    std::exception_ptr failure;
    try {
        co_await MailController::SendAsync(std::move(server), std::move(letter));
    } catch (...) {
        failure = std::current_exception();
    }
    if (completed) completed(failure);
    if (failure) std::rethrow_exception(failure);
}

}  // namespace

Task<> MailController::SendAsync(SubmissionServer server, Letter letter) {
    return Run([server = std::move(server), letter = std::move(letter)] { Send(server, letter); });
}

Task<> MailController::SendGmailAsync(const std::string& userName, const std::string& password,
                                      const std::string& address, const std::string& displayName,
                                      const std::vector<std::string>& toAddressList,
                                      const std::string& subjecct, const std::string& body,
                                      std::function<void(std::exception_ptr)> completed) {
    for (auto& [name, value] :
         std::initializer_list<std::pair<const char*, const std::string&>>{{"userName", userName},
                                                                           {"password", password},
                                                                           {"displayName", displayName},
                                                                           {"subjecct", subjecct},
                                                                           {"body", body}})
        if (value.empty()) throw ArgumentNullException(name);
    return SendAndTell({GoogleHost, GooglePort, userName, password},
                       {address, displayName, toAddressList, subjecct, body}, std::move(completed));
}

}  // namespace Zavel::Net::Mail
