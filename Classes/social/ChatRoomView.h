// The chat over the whole screen: the lines of a channel, and a field to say something in one. What has been
// sent stays in the field until the server tells everybody of it, so no words are lost.
//
//     ChatRoomView::open();
//     hooks::ChatRoomView::initLayer("Zhao");  // whispers to him, also when the room is open
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/social/ChatMsgMgr.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFRoll.h"
#include "engine/scene/editbox.h"
#include "rules/Messages.h"

class ChatCell;

class ChatRoomView : public CCWinForm {
public:
    static ChatRoomView* create() { return engine::make<ChatRoomView>(); }
    static ChatRoomView* getOpen(); // or nothing
    static ChatRoomView* open();
    bool init() override;
    ~ChatRoomView() override;

    int getCrtChannel() const { return crtChannel_; } // -1: all
    void slChat_(const std::string& nickname);        // whispers to him from now on
    void setTextFieldString(const std::string& text); // adds it to what stands in the field
    void updateModel();                               // shows what is new, with the next frame
    void requestPlayerInfo(const std::string& name) { profile_.open(name); }

    void closeCCWinForm() override;
    bool keyBackClicked() override; // closes the list of channels first

private:
    void addTabs(Node* frame);
    void addInput(Node* frame);
    void chooseTab(size_t tab);
    void takeLastPartner(); // who has whispered to him, or heard his whisper
    void askForPartner();
    void showArea(bool shows);
    void turnAreas() { showArea(areas_->getChildren().empty()); }
    void areaCallBack(int area);
    void updateChatArea(int area);
    void setNickName();
    void openFaces();

    void filterChatContent();
    void systemChatContent(const ui::Text& notice);
    void receiveLine(SFActionEvent* event);

    void scrollToNewest();
    void showLines();
    void reachBottom();

    int crtChannel_ = -1, area_ = 0;
    struct {
        int area;
        std::string words;
    } before_ = {}; // where he spoke before he opened the tab of whispers, and what stood in the field
    std::string whisperName_, sent_; // the words that the server has not yet told of
    bool isNamed_ = false;           // by the player: no whisper has come or gone since
    std::vector<engine::Ref<SFMenuItemImage>> tabs_;
    engine::Ref<Node> areas_, talk_;
    engine::Ref<engine::MenuItemSprite> selector_;
    engine::Ref<engine::Label> areaName_;
    engine::Ref<engine::EditBox> field_;
    engine::Weak<DialogueView> nameDialog_;

    engine::Ref<SFRoll> list_;
    ChatMsgMgr::Lines shown_;
    std::vector<engine::Ref<Node>> cells_; // of the shown lines; nothing for one without a cell

    Answer answer_{messages.speak};
    ProfileLink profile_{ProfileLink::Chat};
    std::string music_; // that played before
    ViewNotify notify_;
};
