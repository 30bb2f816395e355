#include "Classes/models/MailStore.h"

#include "Classes/CommonFunction.h"

#include "engine/system/log.h"

#include <cstdio>
#include <sqlite3.h>

namespace {

constexpr char kTable[] = "create table if not exists email ("
                          "_id integer primary key autoincrement, "
                          "is_readed integer, "
                          "team integer, " // the folder: 0 new, 100 deleted, 101 saved
                          "type integer, "
                          "send_time integer, "
                          "sender_name text, "
                          "content text, "
                          "battle_adress text, "
                          "del_time integer)"; // when the mail was stored

} // namespace

void MailStore::Close::operator()(sqlite3* database) const {
    sqlite3_close_v2(database);
}

MailStore::MailStore(int playerId) {
    const std::string file =
        MailHelper::filePathRelativedocumentDirectory(formatString("%dmail.db", playerId));
    const int result = open(file);
    if (result != SQLITE_NOTADB && result != SQLITE_CORRUPT) return;
    // Its mails are lost to the game, but perhaps not to somebody who can mend it.
    const std::string broken = file + ".broken";
    engine::log("the mails in %s can't be read: kept as %s", file, broken);
    if (std::rename(file.c_str(), broken.c_str()) == 0) open(file);
}

int MailStore::open(const std::string& file) {
    sqlite3* database = nullptr;
    int result = sqlite3_open(file.c_str(), &database);
    database_.reset(database); // also what did not open wants to be closed
    if (result == SQLITE_OK) result = sqlite3_exec(database, kTable, nullptr, nullptr, nullptr);
    if (result != SQLITE_OK) database_ = nullptr;
    return result;
}

int MailStore::getUnReadEmailNum() const {
    sqlite3_stmt* query = nullptr;
    if (!database_ ||
        sqlite3_prepare_v2(database_.get(), "select count(*) from email where is_readed is not 1", -1, &query,
                           nullptr) != SQLITE_OK)
        return 0;
    const int count = sqlite3_step(query) == SQLITE_ROW ? sqlite3_column_int(query, 0) : 0;
    sqlite3_finalize(query);
    return count;
}
