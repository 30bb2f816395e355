// The notice board: what the operators have to say, fetched from their web server when it is opened.
//
//     hooks::BroadcastView::loadUrl(notice.geturl()); // from another folder
#pragma once

#include "Classes/ui/BookView.h"

#include <string>

class ModelNoticeRaw;

class BroadcastView : public BookView {
public:
    static void open(const std::string& url); // over whatever is on the screen

private:
    void loadUrl(const std::string& url);
    void receive();
    void show(const ModelNoticeRaw& board);
    void gotoQuestion();
};
