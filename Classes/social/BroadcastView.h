// The notice board: what the operators have to say, fetched from their web server when it is opened.
//
//     screens::call("BroadcastView::loadUrl", notice.geturl()); // from another folder
#pragma once

#include "Classes/ui/CCWinForm.h"

#include <string>

class ModelNoticeRaw;

class BroadcastView : public CCWinForm {
public:
    static void open(const std::string& url); // over whatever is on the screen
    bool init() override;                     // empty, but nothing behind it can be touched

private:
    void loadUrl(const std::string& url);
    void receive();
    void show(const ModelNoticeRaw& board);
    void gotoQuestion();
};
