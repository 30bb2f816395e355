/*
 * Answers each HTTP request with what a test has laid down for its path, on one background thread
 * that serves connections one after another. The constructor opens a loopback port and starts that
 * thread; the destructor ends it. Answers go in and noted requests come out on the test's thread,
 * so one mutex guards both.
 */
#include "tests/webserver.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <sstream>

WebServer::WebServer() : listener_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The address names port 0, so the system picks a free one, which getsockname() tells below.
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, 8);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    // Last, as run() needs the listening socket at once.
    thread_ = std::thread([this] { run(); });
}

WebServer::~WebServer() {
    shutdown(listener_, SHUT_RDWR); // ends accept()
    // Once the thread has ended, nothing else touches silent_ or the listener, so no lock is
    // needed.
    thread_.join();
    close(listener_);
    for (const int client : silent_) close(client);
}

void WebServer::set(const std::string& path, const Answer& answer) {
    const std::lock_guard lock(mutex_);
    answers_[path] = answer;
}

std::vector<WebServer::Request> WebServer::getRequests() const {
    const std::lock_guard lock(mutex_);
    return requests_;
}

void WebServer::run() {
    for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0;) serve(client);
}

void WebServer::serve(int client) {
    std::string bytes;
    const auto readUntil = [&](const auto& isAll) {
        char buffer[4096];
        for (ssize_t count; !isAll() && (count = recv(client, buffer, sizeof buffer, 0)) > 0;) {
            bytes.append(buffer, size_t(count));
        }
    };
    readUntil([&] { return bytes.find("\r\n\r\n") != bytes.npos; });
    const size_t body = bytes.find("\r\n\r\n") + 4, length = bytes.find("Content-Length: ");
    // The field's name is 16 characters long and stoul() stops at the line's end. A match behind
    // the headers, or none, means no body.
    const size_t size = length < body ? std::stoul(bytes.substr(length + 16)) : 0;
    readUntil([&] { return bytes.size() >= body + size; });

    Request request;
    std::istringstream(bytes) >> request.method >> request.path;
    request.body = bytes.substr(body);
    const size_t query = request.path.find('?');
    if (query != request.path.npos) {
        request.query = request.path.substr(query + 1);
        request.path.resize(query);
    }

    std::unique_lock lock(mutex_);
    const auto known = answers_.find(request.path);
    const Answer answer = known == answers_.end() ? Answer{"Not Found", 404} : known->second;
    // Noted before the reply goes out: a test that has its answer finds the request.
    requests_.push_back(request);
    if (!answer.comes) return silent_.push_back(client);
    lock.unlock();

    const std::string reply = "HTTP/1.1 " + std::to_string(answer.status) + " -\r\nConnection: close\r\n" +
                              answer.header + "Content-Length: " + std::to_string(answer.body.size()) +
                              "\r\n\r\n" + answer.body;
    for (size_t sent = 0; sent < reply.size();) {
        const ssize_t count = send(client, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) break;
        sent += size_t(count);
    }
    close(client);
}
