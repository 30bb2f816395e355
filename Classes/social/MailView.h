// A page of the mail window: some of the player's mails in a list, the chosen one beside it, and in its place
// the letter that he writes himself.
#pragma once

#include "Classes/models/MailStore.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/social/Letter.h"
#include "Classes/social/MailItemCell.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFGridView.h"
#include "Classes/ui/SFScollArea.h"

class MailView : public engine::Layer {
public:
    struct Page {
        const char* caption;
        MailStore::Folder folder;
        MailStore::Type type;
        bool readsFirst; // the mail that it begins with counts as read
    };

    static MailView* initMailView(const Page& page, Letter* letter) { // which all pages share
        return engine::make<MailView>(page, letter);
    }
    bool init(const Page& page, Letter* letter);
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

    void setIsVisibleWithContenLayer(bool showsContent, const std::string& receiver = "");
    void showLetter();
    bool isWriting() const { return letter_->isOn(this); }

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

    engine::Ref<Letter> letter_;
    ProfileLink profile_{ProfileLink::Chat};
    ViewNotify notify_;
};
