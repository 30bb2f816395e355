// A game message: twelve bytes of header, then a JSON text {"msg": [arguments]}. The same record goes over
// the wire, both ways, and through the client's own queue.
#pragma once

#include "rules/Frame.h"

#include <json/value.h>

#include <array>
#include <cstdint>
#include <string>

namespace na::msg {

class msg_json {
public:
    msg_json() { setLength(frame::kHeader); }
    msg_json(int id, std::string body);

    // Little-endian, whatever the machine's order.
    int getLength() const { return int16_t(read16(0)); }             // header included
    size_t getSize() const { return frame::kHeader + body_.size(); } // also when it is too long to be sent
    int getId() const { return int16_t(read16(2)); }
    uint16_t getWireId() const { return read16(2); }
    int getPlayerId() const;
    void setPlayerId(int id);
    const std::string& getBody() const { return body_; }

    bool isLocal() const { return getWireId() >= kFirstLocalId; } // never leaves the client
    std::string toWire() const { return std::string(header_.begin(), header_.end()) + body_; }
    std::string toLog() const; // on one line; of messages with a secret only the id
    static msg_json fromWire(const char* bytes, size_t length); // at least a header

private:
    static constexpr uint16_t kFirstLocalId = 55536;

    uint16_t read16(size_t at) const {
        return uint16_t(uint8_t(header_[at]) | uint8_t(header_[at + 1]) << 8);
    }
    void write16(size_t at, uint16_t value);
    void setLength(size_t length) { write16(0, uint16_t(length)); }

    std::array<char, frame::kHeader> header_ = {};
    std::string body_;
};

} // namespace na::msg

namespace make_protocol_msg {

na::msg::msg_json fromArguments(int id, const Json::Value& arguments);

// The message of an id and its arguments, anything that a JSON value can be made of.
template <class... Arguments>
na::msg::msg_json makePorotocolMsg(int id, const Arguments&... arguments) {
    Json::Value list(Json::arrayValue);
    (list.append(Json::Value(arguments)), ...);
    return fromArguments(id, list);
}

} // namespace make_protocol_msg
