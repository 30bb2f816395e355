/*
 * Answers the account forms of the practice server: login, guests, registration, the secret
 * question and a new password. Each service takes the world and a form, works on the accounts in
 * world.document, which are keyed by user name, and returns JSON. Passwords, answers and login
 * keys are stored as hashes. letIn hands out a key at login, and findByKey later checks it against
 * the account with that openid, which stays the same when a guest is bound to a new name.
 */
#include "practice/accounts.h"

#include "rules/AccountRules.h"

#include <crypt.h>

namespace practice {

// The letters must not be empty: size() - 1 would wrap round to the largest size_t.
std::string randomText(size_t length, std::string_view letters) {
    std::random_device random;
    std::uniform_int_distribution<size_t> any(0, letters.size() - 1);
    std::string text;
    while (text.size() < length) text += letters[any(random)];
    return text;
}

namespace {

// The setting is either a new salt or a whole earlier hash, since crypt reads method and salt from
// its beginning. That is how isRight repeats a hash. Failure, null or a text starting with an
// asterisk, becomes an empty string.
std::string hash(const std::string& secret, const char* setting) {
    crypt_data data{};
    const char* const result = crypt_r(secret.c_str(), setting, &data);
    return result && *result != '*' ? result : "";
}

std::string hashBy(const char* method, const std::string& secret) {
    char salt[CRYPT_GENSALT_OUTPUT_SIZE];
    // With no random bytes given, the library takes them from the system; a null method means its
    // preferred one, and 0 its usual cost.
    return crypt_gensalt_rn(method, 0, nullptr, 0, salt, sizeof salt) ? hash(secret, salt) : "";
}
std::string hash(const std::string& secret) {
    return hashBy(nullptr, secret); // slowly: people choose words that can be guessed
}
std::string hashKey(const std::string& key) {
    // SHA-256 crypt is enough here, because a key is 32 random characters and not a word that
    // somebody chose.
    return hashBy("$5$", key);
}

bool isRight(const std::string& secret, const Json::Value& hashed) {
    const std::string kept = hashed.asString();
    // A missing field reads as an empty text and matches nothing, not even a hash that failed and
    // is empty itself. resetPassword relies on this when it removes the key.
    return !kept.empty() && hash(secret, kept.c_str()) == kept;
}

// Bytes are counted, not characters: an é in UTF-8 takes two.
bool isText(const std::string& text, size_t most) {
    return !text.empty() && text.size() <= most;
}

// Empty when he has none.
std::string questionOf(const Json::Value& account) {
    return account["question"].asString();
}

Json::Value* find(World& world, const std::string& name) {
    Json::Value& accounts = world.document["accounts"];
    // Asking first matters, because operator[] would add an empty account under an unknown name.
    // The pointer leads into the document and ends with the account's removal.
    return accounts.isMember(name) ? &accounts[name] : nullptr;
}

void create(World& world, const std::string& name, const std::string& password, const char* guest) {
    // An existing account would be overwritten here, openid included, so callers make sure that
    // the name is free.
    Json::Value& account = world.document["accounts"][name];
    account["openid"] = randomText(24);
    account["password"] = hash(password);
    account["guest"] = guest;
}

// The client takes its key to the game server; the next login makes it worthless.
Json::Value letIn(World& world, const std::string& name, const std::string& password) {
    // The account has to exist, as find's result isn't checked.
    Json::Value& account = *find(world, name);
    Json::Value reply;
    reply["result"] = accounts::LoggedIn;
    reply["username"] = name;
    reply["password"] = password;
    reply["openid"] = account["openid"];
    reply["guest"] = account["guest"];
    reply["key"] = randomText(32);
    reply["timestamp"] = std::to_string(world.now());
    // The hash covers key and timestamp joined without a separator, so findByKey must be given
    // both in that form. One hash is kept per account, and each login replaces it.
    account["key"] = hashKey(reply["key"].asString() + reply["timestamp"].asString());
    return reply;
}

Json::Value login(World& world, const std::string& name, const std::string& password) {
    const Json::Value* const account = find(world, name);
    const bool isKnown = account && isRight(password, (*account)["password"]);
    // A ban is told only to somebody with the right password; an unknown name and a wrong password
    // get the same answer.
    if (isKnown && !account->get("banned", false).asBool()) return letIn(world, name, password);
    Json::Value reply;
    reply["result"] = isKnown ? accounts::Banned : accounts::WrongWords;
    return reply;
}

Json::Value status(int status, const std::string& text = "") {
    Json::Value reply;
    // The reply is an array of three, such as [1, null, "There is no such account."].
    reply["msg"].append(status);
    reply["msg"].append(Json::Value());
    reply["msg"].append(text);
    return reply;
}

constexpr size_t kLongestName = 32, kLongestPassword = 64, kLongestAnswer = 240;
constexpr const char* kWrong = "The name or the password is wrong.";

} // namespace

const Json::Value* findByKey(const World& world, const std::string& openId, const std::string& key) {
    for (const Json::Value& account : world.document["accounts"]) {
        // An openid belongs to one account, so a wrong key ends the search.
        if (account["openid"] == openId) return isRight(key, account["key"]) ? &account : nullptr;
    }
    return nullptr;
}

const std::vector<FormService> kAccountServices = {
    {"accountLogin",
     [](World& world, const Form& form) { return login(world, form("username"), form("password")); }},

    {"guestRegister",
     [](World& world, const Form&) {
         std::string name;
         do {
             name = "guest" + randomText(6, "0123456789");
         } while (find(world, name));
         // The alphabet lacks l, o, 0 and 1, which are easily mistaken for one another. It has 32
         // characters, so twelve of them make 60 random bits.
         const std::string password = randomText(12, "abcdefghijkmnpqrstuvwxyz23456789");
         create(world, name, password, accounts::kGuest);
         return letIn(world, name, password);
     }},

    {"accountRegister",
     [](World& world, const Form& form) {
         const std::string name = form("username"), password = form("password");
         if (!isText(name, kLongestName) || !isText(password, kLongestPassword))
             return status(accounts::Incomplete);
         if (find(world, name)) return status(accounts::NameTaken);
         create(world, name, password, accounts::kRegistered);
         // No key is given out here; the client gets one by logging in.
         return status(accounts::Registered);
     }},

    {"guestBind", // a guest gets a name and a password of his own, and keeps all that he has
     [](World& world, const Form& form) {
         const std::string name = form("username_new"), password = form("password_new");
         const Json::Value* const guest = find(world, form("username"));
         if (!guest || !isRight(form("password"), (*guest)["password"]) ||
             (*guest)["guest"] != accounts::kGuest)
             return status(2, kWrong);
         if (!isText(name, kLongestName) || !isText(password, kLongestPassword))
             return status(accounts::Incomplete);
         // This also catches a new name equal to the old one, where removeMember below would
         // delete the account just stored.
         if (find(world, name)) return status(accounts::NameTaken);
         // A copy, because the guest's entry is removed below and the pointer with it. openid and
         // key come along, so a login made as a guest remains valid.
         Json::Value account = *guest;
         account["guest"] = accounts::kRegistered;
         account["password"] = hash(password);
         world.document["accounts"][name] = account;
         world.document["accounts"].removeMember(form("username"));
         return status(accounts::Registered);
     }},

    {"getSafeQuestion",
     [](World& world, const Form& form) {
         const Json::Value* const account = find(world, form("username"));
         if (!account) return status(1, "There is no such account.");
         if (questionOf(*account).empty()) return status(3, "This account has no secret question.");
         return status(0, questionOf(*account));
     }},

    {"setSafeQuestion",
     [](World& world, const Form& form) {
         Json::Value* const account = find(world, form("username"));
         const std::string question = form("question"), answer = form("answer");
         if (!account || !isRight(form("password"), (*account)["password"])) return status(1, kWrong);
         // The question can be set once; none of these services changes it afterwards.
         if (!questionOf(*account).empty()) return status(2, "This account has a secret question already.");
         if (!isText(question, kLongestAnswer) || !isText(answer, kLongestAnswer))
             return status(-1, "Something is missing.");
         (*account)["question"] = question;
         (*account)["answer"] = hash(answer);
         return status(0, "Your secret question is set.");
     }},

    {"resetPassword",
     [](World& world, const Form& form) {
         Json::Value* const account = find(world, form("username"));
         const std::string password = form("password");
         // Without the check for an empty question, an account that has none would match an empty
         // field. All four failures get the same answer, so it doesn't tell which one it was.
         if (!account || questionOf(*account).empty() || questionOf(*account) != form("question") ||
             !isRight(form("answer"), (*account)["answer"])) {
             return status(1, "The answer is wrong.");
         }
         if (!isText(password, kLongestPassword)) return status(-1, "Something is missing.");
         (*account)["password"] = hash(password);
         // Ends the present login: findByKey finds no hash to compare with until the next one.
         account->removeMember("key");
         return status(0, "Your password has been changed.");
     }},
};

} // namespace practice
