/*
 * Lays the chat's faces out in a grid over the room and hands the code of the chosen one to the
 * room's field, then closes.
 */
#include "Classes/social/FaceView.h"

#include "Classes/social/ChatFaces.h"
#include "Classes/social/ChatRoomView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kFirst = 201; // the tags

} // namespace

bool FaceView::init(ChatRoomView* room) {
    constexpr int kMost = 30, kColumns = 6;
    constexpr uint8_t kDim = 127;
    constexpr Size kStep{66, 60};
    constexpr float kLow = 240; // its middle, above the field
    if (!CCWinForm::init()) return false;
    room_ = room;
    setModal(TouchPriority::Buttons);
    add(this, ColourLayer::create({0, 0, 0}, kDim));
    panel_ = add(this, picture("chat_face_back.png"),
                 {adapterGetdScnVisibleOrigin() + Point{adapterGetVisibleSize().width / 2, kLow}});

    const auto& faces = ChatFaces::shared()->getAll();
    for (int i = 0; i < std::min(kMost, int(faces.size())); ++i) {
        // Centres six columns and five rows on the panel: face 0 stands at -165, 120 and face 29
        // at 165, -120. Any beyond the thirtieth are not shown.
        const float column = float(i % kColumns) - 2.5f, row = float(i / kColumns) - 2;
        add(panel_.get(), button({faces[size_t(i)].picture.c_str()}, {this, &FaceView::choose, size_t(i)}),
            {.at = {column * kStep.width, -row * kStep.height}, .from = Centre, .tag = kFirst + i});
    }
    return true;
}

void FaceView::choose(size_t face) {
    // The reference is weak, so the room is checked first. The index fits because init() numbered
    // the buttons by the same list.
    if (room_) room_->setTextFieldString(ChatFaces::shared()->getAll()[face].code);
    closeCCWinForm();
}

void FaceView::ccTouchEnded(Touch* touch) {
    if (!panel_->holds(touch)) closeCCWinForm();
}
