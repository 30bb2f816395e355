/*
 * Plays the client's side of the wire for tests: libcurl for the web services, one TCP socket for
 * the game. The settings document leads to both, giving the address of an account service and the
 * host and port that enter() connects to. Requests leave through ask(), and what comes back is cut
 * out of the byte stream by receive(). A message that ask() wasn't waiting for is kept in
 * `pushed`.
 */
#include "tests/players/practice_client.h"

#include "practice/messages.h"
#include "rules/Frame.h"
#include "rules/Messages.h"

#include <curl/curl.h>
#include <json/reader.h>
#include <json/writer.h>

#include <arpa/inet.h>
#include <climits>
#include <poll.h>
#include <sstream>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// Text that isn't valid JSON, an empty one included, gives null, which callers take for no answer.
Json::Value parse(const std::string& text) {
    Json::Value value;
    std::istringstream in(text);
    std::string errors;
    return Json::parseFromStream(Json::CharReaderBuilder(), in, &value, &errors) ? value : Json::Value();
}

// libcurl breaks the transfer off when the count returned differs from what it handed over.
size_t store(char* bytes, size_t, size_t count, void* to) {
    static_cast<std::string*>(to)->append(bytes, count);
    return count;
}

constexpr const char* kAsked = "?ver=100&imei=test&qd=0000010000&type=0&sc=0&"; // the client's body begins so

} // namespace

int PracticeClient::get(const std::string& url, const std::string& form) {
    body.clear();
    CURL* const curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, store);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, long(patience));
    // libcurl keeps the pointer and doesn't copy the form, which therefore has to live until the
    // transfer is done. Setting it turns the GET into a POST.
    if (!form.empty()) curl_easy_setopt(curl, CURLOPT_POSTFIELDS, form.c_str());
    long status = 0;
    if (curl_easy_perform(curl) == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_cleanup(curl);
    return int(status);
}

Json::Value PracticeClient::json() const {
    return parse(body);
}

Json::Value PracticeClient::account(const std::string& service, const std::string& fields) {
    get(server_.url());
    // The first answer names the service's address, the second is the account. The address is a
    // copy by the time get() clears the body.
    return get(json()[service].asString(), kAsked + fields) == 200 ? json() : Json::Value();
}

int PracticeClient::enter(const Json::Value& account, int server) {
    leave();
    get(server_.url());
    const Json::Value settings = json();
    sockaddr_in address{};
    address.sin_family = AF_INET;
    for (const Json::Value& zone : settings["serverList"]) {
        for (const Json::Value& entry : zone["list"]) {
            // The search goes on after a match, so of two entries with the same id the later one
            // counts.
            if (entry["id"] != server) continue;
            inet_pton(AF_INET, entry["address"].asCString(), &address.sin_addr);
            address.sin_port = htons(uint16_t(entry["port"].asUInt()));
        }
    }
    socket_ = ::socket(AF_INET, SOCK_STREAM, 0);
    if (connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) return -1;

    Json::Value login;
    login.append("0");
    for (const char* key : {"openid", "key", "timestamp"}) login.append(account[key]);
    for (const char* word : {"0100000000", "100", "test"}) login.append(word);
    return status(messages.logIn, login.toStyledString());
}

void PracticeClient::leave() {
    if (socket_ >= 0) {
        // Closing only the sending half tells the server that the client is done, while what is
        // still under way can be read until the server closes too or is silent for `patience`.
        shutdown(socket_, SHUT_WR);
        pollfd ready = {socket_, POLLIN, 0};
        for (char rest[4096]; poll(&ready, 1, patience) > 0 && recv(socket_, rest, sizeof rest, 0) > 0;) {
        }
        close(socket_);
    }
    socket_ = -1;
    bytes_.clear();
    pushed = {};
}

Json::Value PracticeClient::ask(RequestId request, const std::string& arguments) {
    Json::Value body;
    body["msg"] = parse(arguments);
    const std::string text = body.toStyledString();
    const size_t length = frame::kHeader + text.size();
    // Both numbers go low byte first: a length of 300 is sent as 44, 1. The length includes the
    // header.
    std::string bytes = {char(length), char(length >> 8), char(int(request)), char(int(request) >> 8)};
    bytes += std::string(8, '\0') + text;
    // Without MSG_NOSIGNAL, writing to a connection that the server has closed would end the whole
    // test process.
    if (send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL) < 0) return {};
    pushed = {};

    ReplyId message{};
    Json::Value msg;
    // Patience counts anew for each wait, so a server that keeps pushing can hold this longer.
    while (receive(message, msg)) {
        if (message == practice::replyTo(request)) return msg;
        pushed[message] = msg;
    }
    return {};
}

int PracticeClient::status(RequestId request, const std::string& arguments) {
    const Json::Value answer = ask(request, arguments);
    // An empty array gives 0, as jsoncpp reads a missing element as null.
    return answer.isArray() ? answer[0].asInt() : INT_MIN;
}

// Looks only at what is received from now on, not at what already lies in `pushed`.
bool PracticeClient::hears(ReplyId message) {
    ReplyId heard{};
    Json::Value msg;
    while (receive(heard, msg)) {
        pushed[heard] = msg;
        if (heard == message) return true;
    }
    return false;
}

// Reads on until silence or the end, so on an open connection it takes at least `patience`. What
// it reads reaches the listener but not `pushed`.
bool PracticeClient::isLeft() {
    ReplyId message{};
    Json::Value msg;
    while (receive(message, msg)) {
    }
    char byte = 0;
    // A peek of 0 bytes means an orderly close; an open, silent connection gives -1.
    return recv(socket_, &byte, 1, MSG_DONTWAIT | MSG_PEEK) == 0;
}

bool PracticeClient::receive(ReplyId& message, Json::Value& msg) {
    for (;;) {
        if (bytes_.size() >= frame::kHeader) {
            // The bytes may be signed chars: 200 would count as -56 without the cast.
            const size_t length = uint8_t(bytes_[0]) + 256u * uint8_t(bytes_[1]);
            if (length < frame::kHeader || length > frame::kLongest) return false;
            if (bytes_.size() >= length) {
                message = ReplyId(uint8_t(bytes_[2]) + 256 * uint8_t(bytes_[3]));
                const Json::Value body = parse(bytes_.substr(frame::kHeader, length - frame::kHeader));
                msg = body.isObject() ? body["msg"] : Json::Value();
                // One read may bring several messages or part of one; the rest stays for the next
                // call.
                bytes_.erase(0, length);
                if (listener) listener(message, msg);
                return true;
            }
        }
        pollfd ready = {socket_, POLLIN, 0};
        if (poll(&ready, 1, patience) <= 0) return false;
        char bytes[4096];
        const ssize_t got = recv(socket_, bytes, sizeof bytes, 0);
        if (got <= 0) return false;
        bytes_.append(bytes, size_t(got));
    }
}

Json::Value PracticeClient::play(const std::string& name, int server) {
    const Json::Value guest = account("guestRegister", "username=&password=");
    enter(guest, server);
    ask(messages.createRole, "[\"" + name + "\", 399]");
    ask(messages.findRole, "[\"\"]");
    ask(messages.joinKingdom, "[0, 0]");
    return guest;
}
