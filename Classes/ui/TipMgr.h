// What a reply of the server means to the player: the text for a reply id and its status. No text: nothing to
// tell.
//
// The texts are found by their keys, "TipMgr_tax_impose_resp21" for status 2: a new one needs no line of
// code.
#pragma once

#include "Classes/runtime/LangBundleMgr.h"
#include "rules/MessageNumber.h"

class TipMgr {
public:
    template <class... Args>
    static std::string getTip(ReplyId reply, int status, const Args&... args) {
        return engine::format(find(reply, status), args...);
    }
    // The reply's own arguments: its status, then the values for the text. No status, no text.
    static std::string getTip(ReplyId reply, const Json::Value& arguments);

private:
    static std::string find(ReplyId reply, int status);
};
