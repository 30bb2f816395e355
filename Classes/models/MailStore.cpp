/*
 * Keeps a player's mails in an SQLite file and reads them back for the lists. The constructor
 * opens the file; while it is not open, queries find no rows and changes fail. Reading and
 * changing go through Query, and changes that must hold together run inside changeAtOnce.
 * insert_mail turns the server's mails into rows by way of MailText and remembers them in
 * handed_over_mails, so that a repeated delivery adds nothing, until an empty delivery clears that
 * memory.
 */
#include "Classes/models/MailStore.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/MailText.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/base/aside.h"
#include "rules/Calendar.h"

#include <algorithm>
#include <climits>
#include <filesystem>
#include <ranges>
#include <sqlite3.h>

namespace {

// Runs at each opening, so both statements must do no harm to a file that has its tables. An email
// table that exists keeps its old columns: a column added here would not reach it. With
// autoincrement the id of a deleted mail is not given out again.
constexpr char kTables[] = "create table if not exists email ("
                           "_id integer primary key autoincrement, "
                           "is_readed integer, "
                           "team integer, " // the folder
                           "type integer, "
                           "send_time integer, "
                           "sender_name text, "
                           "content text, "
                           "battle_adress text, "
                           "del_time integer); " // when the mail was stored
                           // What the server may hand over once more. An id alone says little: other kinds of
                           // mails may have the same.
                           "create table if not exists handed_over_mails (mail text primary key)";

int64_t now() {
    return gameWorld()->getModelGameInfo()->getCurrentServerTime();
}

} // namespace

// --- SQL

// A statement with its values, which never become a part of it. What can't be done is logged.
class MailStore::Query {
public:
    // Values are bound from place 1 in the order given; the comma fold runs from left to right.
    // Without a database the statement stays null, so next and run both return false.
    template <class... Values>
    Query(const MailStore& store, const char* sql, const Values&... values)
        : database_(store.database_.get()) {
        if (!database_) return;
        result_ = sqlite3_prepare_v2(database_, sql, -1, &statement_, nullptr);
        if (result_ != SQLITE_OK) complain();
        int place = 0;
        (bind(++place, values), ...);
    }
    Query(const Query&) = delete;
    ~Query() { sqlite3_finalize(statement_); }

    bool next() { // a row
        if (!statement_) return false;
        result_ = sqlite3_step(statement_);
        if (result_ != SQLITE_ROW && result_ != SQLITE_DONE) complain();
        return result_ == SQLITE_ROW;
    }
    // True only if the first step ends the statement. It suits changes, not a select that finds
    // rows.
    bool run() {
        next();
        return result_ == SQLITE_DONE;
    }
    int64_t number(int column) const { return sqlite3_column_int64(statement_, column); }
    std::string words(int column) const {
        const unsigned char* const text = sqlite3_column_text(statement_, column);
        return text ? std::string(reinterpret_cast<const char*>(text),
                                  size_t(sqlite3_column_bytes(statement_, column)))
                    : "";
    }

private:
    void bind(int place, int64_t value) { sqlite3_bind_int64(statement_, place, value); }
    void bind(int place, const std::string& value) {
        // SQLITE_TRANSIENT has SQLite copy the text, so a temporary string may be gone before the
        // first step.
        sqlite3_bind_text(statement_, place, value.data(), int(value.size()), SQLITE_TRANSIENT);
    }
    void complain() const {
        engine::log("Error  in  inserting  into  the  stocks  table.  Error:  %s", sqlite3_errmsg(database_));
    }

    sqlite3* const database_;
    sqlite3_stmt* statement_ = nullptr;
    int result_ = SQLITE_MISUSE;
};

// Runs changes as one transaction: if it returns false or the commit fails, all is rolled back.
// "Immediate" takes the write lock at the start, so another writer is noticed before anything has
// changed. Calls can't be nested, as SQLite refuses a second begin.
template <class Changes>
bool MailStore::changeAtOnce(const Changes& changes) {
    if (!Query(*this, "begin immediate").run()) return false;
    if (changes() && Query(*this, "commit").run()) return true;
    Query(*this, "rollback").run();
    return false;
}

// --- the file

void MailStore::Close::operator()(sqlite3* database) const {
    sqlite3_close_v2(database);
}

MailStore::MailStore(int playerId) {
    constexpr int kClosed[] = {SQLITE_NOTADB, SQLITE_CORRUPT, SQLITE_CANTOPEN, SQLITE_READONLY};
    const std::string file =
        MailHelper::filePathRelativedocumentDirectory(formatString("%dmail.db", playerId));
    const int result = open(file);
    // Only results that speak against the file itself go on from here. Success ends here, and so
    // does a passing trouble such as a busy database, which leaves the file in its place and the
    // store closed.
    if (std::ranges::count(kClosed, result) == 0) return;
    const std::string aside = engine::putAside(file);
    if (aside.empty()) return;
    engine::log("the mails in %s can't be used: kept as %s", file, aside);
    std::error_code error;
    // The mails in a read-only file can still be read, so a copy takes the old place and open
    // finds them there. With the error code a failed copy does not throw.
    if (result == SQLITE_READONLY) std::filesystem::copy_file(aside, file, error); // somebody else's
    open(file);
}

int MailStore::open(const std::string& file) {
    sqlite3* database = nullptr;
    int result = sqlite3_open(file.c_str(), &database);
    database_.reset(database); // also what did not open wants to be closed
    // sqlite3_open hardly looks at the contents; a file that is no database is noticed only by
    // this first statement.
    if (result == SQLITE_OK) result = sqlite3_exec(database, kTables, nullptr, nullptr, nullptr);
    // SQLite may open a file read-only without an error, and creating tables that exist succeeds
    // even then, so this has to be asked for.
    if (result == SQLITE_OK && sqlite3_db_readonly(database, "main")) result = SQLITE_READONLY;
    if (result != SQLITE_OK) database_ = nullptr;
    return result;
}

// --- reading

int MailStore::getUnReadEmailNum() const {
    Query query(*this, "select count(*) from email where is_readed is not 1");
    return query.next() ? int(query.number(0)) : 0;
}

std::vector<int> MailStore::selectTypeWithTeamEmail(Folder folder, Type type) const {
    // Type 0 takes all types, and 2 takes 2 and 4; any other takes just itself. Unread mails (0)
    // sort before read ones (1), and of mails sent at the same time the one stored last comes
    // first.
    Query query(*this,
                "select _id from email where team = ?1 and (?2 = 0 or type = ?2 or (?2 = 2 and type = 4)) "
                "order by is_readed, send_time desc, _id desc",
                folder, type);
    std::vector<int> ids;
    while (query.next()) ids.push_back(int(query.number(0)));
    return ids;
}

ModelMail MailStore::getMail(int id) const {
    Query query(*this,
                "select is_readed, team, type, send_time, sender_name, content, battle_adress from email "
                "where _id = ?",
                id);
    ModelMail mail;
    if (!query.next()) return mail;
    Json::Value fields;
    fields["id"] = id;
    int column = 0;
    // The column number runs on through both loops, so the keys must keep the order of the select.
    // Here "tm" gets the folder. An unknown id has already returned an empty mail.
    for (const char* key : {"ir", "tm", "tp", "st"}) fields[key] = Json::Int64(query.number(column++));
    for (const char* key : {"sn", "ct", "ba"}) fields[key] = query.words(column++);
    mail.load(fields);
    return mail;
}

// --- changing

void MailStore::updateSetIsRead(int id) {
    Query(*this, "update email set is_readed = 1 where _id = ?", id).run();
}

// The update reaches mails that are stored already; the set is for those still to come, which
// insert_mail then stores as read. The set lasts only as long as this object.
void MailStore::noteSeen(const std::string& report) {
    seen_.insert(report);
    Query(*this, "update email set is_readed = 1 where battle_adress = ?", report).run();
}

bool MailStore::updateMailSave(int id) {
    constexpr int kMost = 100; // and one more
    Query saved(*this, "select count(*) from email where team = ?", Saved);
    // With 100 saved mails one more is accepted; with 101 it is refused.
    if (saved.next() && saved.number(0) > kMost) return false;
    Query(*this, "update email set team = ? where _id = ?", Saved, id).run();
    return true;
}

void MailStore::updateMailDel(std::span<const int> ids) {
    // One failed deletion brings back all the others. An id that has no row counts as deleted.
    changeAtOnce([&] {
        return std::ranges::all_of(
            ids, [this](int id) { return Query(*this, "delete from email where _id = ?", id).run(); });
    });
}

std::optional<int> MailStore::insert_mail(const ModelList<ModelMail>& mails) {
    int added = 0;
    const auto add = [&](const ModelMail& mail) {
        const int id = mail.get_id();
        const MailText text(mail);
        if (id > 0 && id < ModelMail::Id::limit(INT_MAX)) { // larger ones look all alike
            // The id is joined with time, sender, report and text, so two mails with the same id
            // but different words are both kept.
            const std::string whole =
                formatString("%d %s\n%s\n%s\n%s", id, convertToString(mail.getsendTime()), text.sender,
                             text.report, text.content);
            if (!Query(*this, "insert or ignore into handed_over_mails values (?)", whole).run())
                return false;
            // An ignored insert changes no row. This must be asked before the next statement runs;
            // true lets the remaining mails go on.
            if (sqlite3_changes(database_.get()) == 0) return true; // kept the first time
        }
        // Counted before the insert has succeeded, which does no harm: after a failure the count
        // is dropped.
        ++added;
        return Query(*this,
                     "insert into email (is_readed, team, type, send_time, sender_name, content, "
                     "battle_adress, del_time) values (?, ?, ?, ?, ?, ?, ?, ?)",
                     seen_.contains(text.report), Inbox, text.type, mail.getsendTime(), text.sender,
                     text.content, text.report, now())
            .run();
    };
    const bool isDone = changeAtOnce([&] {
        // Nothing more comes: whatever it hands over from now on is new.
        if (mails.empty()) return Query(*this, "delete from handed_over_mails").run();
        // The newest mail comes first in the list, so it is stored last and gets the highest _id.
        // Mails C, B, A are stored as A, B, C, which is what the sorting by _id relies on.
        return std::ranges::all_of(std::views::reverse(mails), add);
    });
    // Zero means that all went well without a new mail, nullopt that nothing was stored.
    return isDone ? std::optional(added) : std::nullopt;
}

void MailStore::del_over100() {
    // The limit of -1 means no limit, so the inner select skips the newest 49 and names the rest.
    // Of 60 mails in the inbox 11 may go, but those of type Player or Legion stay among them while
    // unread.
    Query(*this,
          "delete from email where _id in (select _id from email where team = ? "
          "order by send_time desc, _id desc limit -1 offset 49) "
          "and (is_readed = 1 or type not in (?, ?))",
          Inbox, Player, Legion)
        .run();
}

void MailStore::del_email(int days) {
    // The days run from del_time, which insert_mail sets on storing. The comparison is strict: a
    // mail whose time is up at this very moment still stays.
    Query(*this, "delete from email where team = ? and del_time + ? < ?", Deleted, days * calendar::kDay,
          now())
        .run();
}
