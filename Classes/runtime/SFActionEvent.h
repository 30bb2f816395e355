// A message on its way through the client: first the models see it, then every screen that observes its id.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/net/msg_json.h"
#include "engine/base/json.h"
#include "rules/MessageNumber.h"

#include <map>

class SFActionEvent : public engine::Object {
public:
    static SFActionEvent* actionEventWithActionMessageAndType(const char* name, int id,
                                                              const na::msg::msg_json& message);
    bool initWithActionMessageAndType(const char* name, int id, const na::msg::msg_json& message);

    const char* getType() const { return name_; } // the id as text: what observers are registered for
    ReplyId getSourceMsgId() const { return ReplyId(id_); }
    const na::msg::msg_json& getSourceMsg() const { return message_; }

    // The message's arguments, parsed on the first question. Which one is the status differs by message.
    const Json::Value& getArguments() const;
    const Json::Value& getArgument(size_t index) const { return json::element(getArguments(), index); }
    int getStatus(size_t index = 0) const; // 0 for success; -1 when it is missing or no whole number
    template <class Answer>
    Answer getAnswer(const MessageWith<Answer>&) const { // the status, by the names of rules/Answers.h
        return Answer(getStatus());
    }

private:
    const char* name_ = "";
    int id_ = 0;
    na::msg::msg_json message_;
    mutable Json::Value arguments_;
    mutable bool parsed_ = false;
};

// The name of each id, kept so that it can be pointed at.
class SFActionEventTypeDefine : public Singleton<SFActionEventTypeDefine> {
public:
    const char* getName(int id);

private:
    std::map<int, std::string> names_;
};

// What status reads as in any reply: -1 unless it is a whole number.
int readStatus(const Json::Value& status);
