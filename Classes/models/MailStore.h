// The player's mails on this device. The server hands each one out only once, so what is not kept here is
// gone. Every player has a file of his own, named by his id: no other player has it, on any server.
#pragma once

#include "Classes/models/ModelMailData.h"
#include "engine/system/files.h"

#include <memory>
#include <optional>
#include <set>
#include <span>

struct sqlite3;

class MailHelper {
public:
    static std::string filePathRelativedocumentDirectory(const std::string& name) {
        return engine::files().getPrivateFolder() + name;
    }
};

class MailStore {
public:
    enum Folder { Inbox = 0, Deleted = 100, Saved = 101 }; // a mail's "tm"
    enum Type { Every = 0, System = 1, Player = 2, Legion = 4, Attack = 5, Defence = 6 };

    // A file that can't be used is put aside, and a new one begun.
    explicit MailStore(int playerId);

    // Else no mail can be kept, and the server must not be asked for any.
    bool isOpen() const { return database_ != nullptr; }

    int getUnReadEmailNum() const; // in all folders

    // The mails of a page, unread and new ones first. Those of players include the legion's.
    std::vector<int> selectTypeWithTeamEmail(Folder folder, Type type) const;
    ModelMail getMail(int id) const;

    void updateSetIsRead(int id);
    void noteSeen(const std::string& report); // of a battle that he has watched: its mail is no news
    bool updateMailSave(int id);              // false when too many are saved already
    void updateMailDel(std::span<const int> ids);

    // All of what the server has handed over, the newest first, or nothing at all when that fails. Says how
    // many were new.
    std::optional<int> insert_mail(const ModelList<ModelMail>& mails);
    // Makes room in the inbox: the newest 49 stay, and what players wrote until it is read.
    void del_over100();
    void del_email(int days); // what was deleted so long ago

private:
    class Query;

    int open(const std::string& file); // SQLite's result
    template <class Changes>
    bool changeAtOnce(const Changes& changes);

    struct Close {
        void operator()(sqlite3* database) const;
    };
    std::unique_ptr<sqlite3, Close> database_;
    std::set<std::string> seen_; // reports; their mails may still come
};
