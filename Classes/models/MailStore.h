// The player's mails on this device. The server hands each one out only once, so what is not kept here is
// gone. Every player has a file of his own.
#pragma once

#include "engine/system/files.h"

#include <memory>

struct sqlite3;

class MailHelper {
public:
    static std::string filePathRelativedocumentDirectory(const std::string& name) {
        return engine::files().getPrivateFolder() + name;
    }
};

class MailStore {
public:
    // A file that can't be read is set aside, and a new one begun.
    explicit MailStore(int playerId);

    // Else no mail can be kept, and the server must not be asked for any.
    bool isOpen() const { return database_ != nullptr; }

    int getUnReadEmailNum() const; // in all folders

private:
    int open(const std::string& file); // SQLite's result
    struct Close {
        void operator()(sqlite3* database) const;
    };
    std::unique_ptr<sqlite3, Close> database_;
};
