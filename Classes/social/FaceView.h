// The faces to choose from for a line of the chat. A tap on one puts its code into the room's field; a tap
// beside them closes the window.
//
//     addChild(FaceView::_node(this), 200);
#pragma once

#include "Classes/ui/CCWinForm.h"

class ChatRoomView;

class FaceView : public CCWinForm {
public:
    static FaceView* _node(ChatRoomView* room) { return engine::make<FaceView>(room); }
    bool init(ChatRoomView* room);
    void ccTouchEnded(engine::Touch* touch) override;

private:
    void choose(size_t face);

    engine::Weak<ChatRoomView> room_;
    engine::Ref<engine::Node> panel_;
};
