// The mails that the server has for the player. It hands out some at a time; what comes is kept at once,
// whatever screen is open.
//
// No mail is lost on its way: the server forgets what it has handed over when it is asked again on the same
// connection. So we ask again as soon as its mails are kept, until nothing more comes, and never before the
// last answer is in. What it hands over once more, after a new login, has the same ids and is kept only once.
#pragma once

#include "Classes/models/ModelList.h"

#include <memory>

class MailStore;

class ModelMail : public Model<ModelMail> {
public:
    ID(_id, "id"); // get_id()
    FIELD(Time, sendTime, "st");
    FIELD(bool, isReaded, "ir");
    FIELD(Id, type, "tp"); // 1 of the system, 2 of a player, 4 of a legion
    FIELD(Id, team, "tm"); // the kind of a system's mail; the folder of one that is kept
    FIELD(std::string, title, "tt");
    FIELD(Line, senderName, "sn");
    FIELD(Id, senderId, "si");
    FIELD(std::string, content, "ct");

    // What a system's mail tells of. Its reader is "the player".
    FIELD(Id, buildingId, "bid");
    FIELD(bool, is_atk_player, "iap");       // the player attacked
    FIELD(bool, is_atk_win, "iaw");          // the attacker won
    FIELD(Line, player_nick_name, "pn");     // the other one's
    FIELD(std::string, battle_adress, "ba"); // of the battle's report
    FIELD(Id, rush_type, "rt");              // 0 farmland, 1 a silver mine
    FIELD(Balance, gain, "gn");
    FIELD(bool, is_hole_time_finish, "ihtf"); // the field was held to the end
    FIELD(bool, is_def_rushing, "idr");       // the defender was harvesting
    FIELD(Id, equmentId, "ei");
    FIELD(bool, is_from_shop, "ifs");
    FIELD(Line, legionName, "ln");
    FIELD(Id, defendCity, "dc");
    FIELD(Id, getReward, "gr");
    FIELD(bool, is_atk_legion, "ial"); // the player's legion attacked
    FIELD(bool, is_atk_legion_win, "ialw");
    FIELD(Line, kingName, "kn");
    FIELD(Id, officerID, "op"); // the office that the king gave the player
};

class ModelMailData : public Model<ModelMailData> {
public:
    FIELD(Count, currentTypeMailNum, "cn");
    LIST(ModelMail, CurrentPageMailList, "ml");

    ModelMailData();
    ~ModelMailData() override;
    void processActionEvent(SFActionEvent* event) override;

    MailStore& getStore();         // the player's
    bool canKeep();                // else none can be fetched
    void requestMails(bool waits); // with the overlay, when he looks at nothing else
    bool isAwaited() const;        // more may be on their way

private:
    bool keepMails();
    void ask(bool waits);

    std::unique_ptr<MailStore> store_;
    enum { Idle, Asked, Received } state_ = Idle; // Received: mails that aren't in the store yet
    double askedAt_ = 0;
    bool isNewRound_ = false; // the player has asked, and not we once more
};
