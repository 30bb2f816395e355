// A page of the mail window: some of the player's mails in a list, the chosen one beside it, and in its place
// a form when he writes one himself.
#pragma once

#include "Classes/models/MailStore.h"
#include "Classes/runtime/Answer.h"
#include "Classes/social/MailItemCell.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFGridView.h"
#include "Classes/ui/SFScollArea.h"
#include "rules/Messages.h"

class MailView : public engine::Layer {
public:
    struct Page {
        const char* caption;
        MailStore::Folder folder;
        MailStore::Type type;
        bool readsFirst; // the mail that it begins with counts as read
    };

    // With a receiver's name the form is open.
    static MailView* initMailView(const Page& page, const std::string& receiver) {
        return engine::make<MailView>(page, receiver);
    }
    bool init(const Page& page, const std::string& receiver);
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    bool keyBackClicked() override; // no more writing

private:
    // The list.
    void updateMailScroll(bool reads, int chosen); // which stays chosen, or else a neighbour
    size_t updateMails();
    float getHidden(size_t added, size_t place, bool isChosenAnew) const;
    void showCells(float hidden, size_t place); // from there on, and at least up to that one
    int getNeighbour(const std::vector<int>& before, int gone) const;
    void addCells();
    void cellDidSelected(MailItemCell* cell);
    void select(MailItemCell* cell, bool reads);
    void receiveMails(SFActionEvent* event);

    // The chosen mail.
    void showMail(const ModelMail& mail);
    void markRead();
    void playReport();
    void openProfile() { profile_.open(mail_.getsenderName()); }

    // What its buttons do.
    void askToDeleteAll();
    void deleteMails(const std::vector<int>& ids);
    void deleteMail() { deleteMails({mail_.get_id()}); }
    void saveMail();
    void reply();
    void writeLetter();

    // The form.
    void setIsVisibleWithContenLayer(bool showsContent, const std::string& receiver = "");
    void cancel() { setIsVisibleWithContenLayer(true); }
    void send();
    void receive_msgToServer(SFActionEvent* event);

    const Page* page_ = nullptr;
    std::vector<int> mails_; // ids, in the list's order
    engine::Ref<SFScollArea> area_;
    engine::Ref<SFGridView> list_;
    engine::Ref<engine::Node> nothing_;
    engine::Weak<MailItemCell> selected_;
    ModelMail mail_;                            // the one that is shown; without an id while there is none
    int watched_ = 0;                           // whose battle he watches: he comes back to it
    engine::Ref<engine::Node> content_, sheet_; // the sheet is written anew for each mail
    engine::Ref<SFMenuItemImage> deleteAll_, delete_, save_, reply_;

    engine::Ref<engine::Node> form_; // while he writes
    engine::Ref<engine::EditBox> receiver_, words_;
    bool isSending_ = false; // what the form holds
    Answer sent_{messages.writeMail};
    ProfileLink profile_{ProfileLink::Chat};
    ViewNotify notify_;
};
