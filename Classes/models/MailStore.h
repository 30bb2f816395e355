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
    explicit MailStore(int playerId); // without a file it stays empty

    int getUnReadEmailNum() const; // in all folders

private:
    struct Close {
        void operator()(sqlite3* database) const;
    };
    std::unique_ptr<sqlite3, Close> database_;
};
