/*
 * Builds and reads the message record: the header fields are written byte by byte at fixed
 * offsets, the length at 0, the id at 2 and the player's id at 8, and the JSON body follows as
 * text.
 */
#include "Classes/runtime/net/msg_json.h"

#include "Classes/runtime/LocalMessages.h"
#include "engine/base/json.h"
#include "rules/Messages.h"

#include <algorithm>

namespace na::msg {

msg_json::msg_json(int id, std::string body) : body_(std::move(body)) {
    setLength(frame::kHeader + body_.size());
    write16(2, uint16_t(id));
}

void msg_json::write16(size_t at, uint16_t value) {
    header_[at] = char(value & 0xff);
    header_[at + 1] = char(value >> 8);
}

int msg_json::getPlayerId() const {
    return int(uint32_t(read16(8)) | uint32_t(read16(10)) << 16);
}

void msg_json::setPlayerId(int id) {
    // 70000 becomes 4464 at offset 8 and 1 at offset 10, since it is 1 * 65536 + 4464.
    write16(8, uint16_t(uint32_t(id) & 0xffff));
    write16(10, uint16_t(uint32_t(id) >> 16));
}

msg_json msg_json::fromWire(const char* bytes, size_t length) {
    msg_json message;
    std::copy_n(bytes, frame::kHeader, message.header_.begin());
    // The body ends at the first zero byte, if one comes before length. The header keeps the
    // length that it came with.
    message.body_.assign(bytes + frame::kHeader, strnlen(bytes + frame::kHeader, length - frame::kHeader));
    return message;
}

std::string msg_json::toLog() const {
    const std::string id = "[" + std::to_string(getId()) + "]";
    const auto request = RequestId(getId());
    if (request == messages.logIn || request == messages.redeemCode || getId() == LocalMessage::ChannelLogin)
        return id;
    std::string line = id + " ";
    for (const char letter : body_) { // in the styled form it has several, indented
        // The line already ends in a space at the start, so back() is valid. A line break with
        // four spaces after it becomes one space.
        const bool isIndented = line.back() == ' ' && letter == ' ';
        if (!isIndented) line += letter == '\n' || letter == '\t' ? ' ' : letter;
    }
    return line;
}

} // namespace na::msg

na::msg::msg_json make_protocol_msg::fromArguments(int id, const Json::Value& arguments) {
    Json::Value body(Json::objectValue);
    body["msg"] = arguments;
    return {id, json::write(body)};
}
