/*
 * Answers HTTP requests on the local host by mapping addresses to functions that read or change
 * the World and return the body as text. The constructor takes the port, open registers the
 * addresses and starts the listening thread, and the destructor ends it. Each address goes through
 * serve, which locks the world, plays out whatever fault is set for the service, and otherwise
 * runs the answer and saves after a POST. The port has to be taken before open, because the
 * settings that clients fetch carry it in their addresses.
 */
#include "practice/web.h"

#include "practice/accounts.h"
#include "practice/arena.h"
#include "practice/battles.h"
#include "practice/gifts.h"
#include "practice/messages.h"
#include "practice/questions.h"
#include "practice/records.h"
#include "practice/store.h"
#include "rules/Messages.h"

#include <httplib.h>

namespace practice {

namespace {

using httplib::Request, httplib::Response;

// Documents, by the service's name: a member of setup.json, one of the game's own tables, or what the server
// makes of one.
struct Document {
    // Exactly one source is set in each row: open looks at make first, then at table, and takes
    // member otherwise. The paths are regular expressions, hence the escaped dots.
    const char *service, *path, *member, *table = nullptr;
    Json::Value (*make)(World&) = nullptr;
} constexpr kDocuments[] = {
    {"settings", "/settings\\.json", "settings"},
    {"backup", "/backup/settings\\.json", "settings"},
    {"version", "/versions/.+\\.json", "version"},
    {"scroll", "/notices/scroll/\\d+\\.json", "scroll"},
    {"notice", "/notices/game/\\d+\\.json", "notice"},
    {"board", "/notices/board\\.json", "board"},
    {"help", "/help/help_\\d+\\.json", nullptr, "help_book"},
    {"activities", "/help/bright_active_\\d+\\.json", nullptr, "bright_active"},
    {"loginRewards", "/help/LoginReward\\.json", nullptr, nullptr, loginRewards},
    {"rechargeRewards", "/help/RechargeReward_\\d+\\.json", nullptr, "RechargeReward"},
};

// Pages that the game opens in a browser.
std::string pageOf(const std::string& name) {
    struct Page {
        std::string_view name, words;
    };
    constexpr Page kPages[] = {
        {"privacy", "Your accounts, your lord and his letters stay on the machine that runs this server."},
        {"rate", "Thank you. Nobody counts votes here: tell a friend."},
    };
    const auto page = std::ranges::find(kPages, name, &Page::name);
    return std::string(page == std::end(kPages) ? "The practice server has no web pages." : page->words);
}

// Every address in setup.json begins with "$WEB".
Json::Value withAddress(const Json::Value& value, const std::string& address) {
    if (value.isString()) {
        const std::string text = value.asString();
        return text.starts_with("$WEB") ? address + text.substr(4) : text;
    }
    if (!value.isArray() && !value.isObject()) return value;
    Json::Value copy = value;
    for (Json::Value& part : copy) part = withAddress(part, address);
    return copy;
}

using Answer = std::function<std::string(const Request& request)>;

// The form only refers to the request, so it must not outlive the call that answers it. A field
// that wasn't sent reads as an empty string.
Form formOf(const Request& request) {
    return [&request](const char* field) { return request.get_param_value(field); };
}

// Answers as the service's fault, a test, or else the service itself wants it.
httplib::Server::Handler serve(World& world, const std::string& service, const Answer& answer,
                               const char* kind = "application/json") {
    // The handler stays with the server long after serve has returned, so it owns copies of all
    // but the world, which must outlive it.
    return [&world, service, answer, kind](const Request& request, Response& response) {
        std::unique_lock lock(world.mutex);
        if (world.options.talks) log("%s", service.c_str());
        const auto isAnswered = [&] { return world.ended || world.faultOf(service) != Fault::Hanging; };
        // Waiting gives the lock back, so other requests go on while this one hangs. Whoever
        // changes the faults or ends the world must notify faultsChanged, or it sleeps on.
        world.faultsChanged.wait(lock, isAnswered);

        // One byte is promised and none delivered, so the library drops the connection and the
        // client sees it break.
        const auto breakOff = [](size_t, size_t, httplib::DataSink&) { return false; };
        const auto given = world.answers.find(service);
        switch (world.ended ? Fault::Stopped : world.faultOf(service)) {
        // The service does its work, but its result is dropped and the connection breaks as if it
        // had stopped: the client can't tell the two apart.
        case Fault::Unheard: answer(request); [[fallthrough]];
        case Fault::Stopped: response.set_content_provider(1, "text/plain", breakOff); break;
        case Fault::Nonsense: response.set_content("<html>Welcome to the hotel!</html>", "text/html"); break;
        case Fault::Failing: response.status = 500; break;
        default:
            // An answer set by hand replaces the service's own, which then isn't run at all.
            response.set_content(given == world.answers.end() ? answer(request) : writeJson(given->second),
                                 kind);
            // JSON text is never empty, since even null is written as a word. Only answers in
            // plain text, such as a report that isn't found, get here.
            if (response.body.empty()) { // there is no such thing
                response.status = 404;
                response.set_content("<html>404 Not Found</html>", "text/html");
            }
            // Whoever sends a form relies on the answer: it is about his account or his money.
            if (request.method == "POST" && !world.save()) {
                // The client must not take for done what isn't on the disk, so the answer is
                // withdrawn too.
                response.status = 500;
                response.body.clear();
            }
        }
    };
}

} // namespace

// Recognizes a practice server by the serverList in its settings. No answer within a second counts
// as none, so a server whose settings service hangs isn't recognized either.
bool isServing(int port) {
    httplib::Client client("127.0.0.1", port);
    client.set_read_timeout(1);
    const httplib::Result answer = client.Get("/settings.json");
    const Json::Value settings = answer ? json::parse(answer->body) : Json::Value();
    return settings.isObject() && settings.isMember("serverList");
}

Web::Web(int port) : server_(std::make_unique<httplib::Server>()), port_(port) {
    // A connection kept open would occupy one of the library's worker threads while it idles.
    server_->set_keep_alive_max_count(1);
    server_->set_socket_options([](int socket) { // the library's own would let two servers share a port
        const int yes = 1;
        // This lets a restarted server take its port again while old connections are still fading
        // out.
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    const char* const host = "127.0.0.1";
    if (!port) {
        // The library reports failure as -1, which becomes 0 here, the sign for having no port.
        port_ = std::max(0, server_->bind_to_any_port(host));
    } else if (!server_->bind_to_port(host, port)) {
        port_ = 0;
    }
}

void Web::open(World& world) {
    for (const Document& document : kDocuments) {
        const Answer answer = [this, &world, document](const Request&) {
            if (document.make) return writeJson(document.make(world));
            if (document.table) return writeJson(world.table(document.table));
            return writeJson(withAddress(world.setup[document.member], url()));
        };
        server_->Get(document.path, serve(world, document.service, answer));
    }
    for (const auto& [folder, services] :
         {std::pair("/accounts/", &kAccountServices), {"/store/", &kStoreServices}}) {
        for (const FormService& service : *services) {
            const Answer answer = [&world, service](const Request& request) {
                return writeJson(service.answer(world, formOf(request)));
            };
            server_->Post(std::string(folder) + service.name, serve(world, service.name, answer));
        }
    }

    server_->Get("/pay/channel/ad/(\\d+)", serve(world, "channels", [&world](const Request& request) {
                     return writeJson(listProducts(world, std::atoi(request.matches[1].str().c_str())));
                 }));

    // "0": the name is free.
    const Answer isPlayer = [&world](const Request& request) {
        return world.realm.isTaken(request.get_param_value("username")) ? "1" : "0";
    };
    server_->Get("/names/check_username\\.cgi", serve(world, "userName", isPlayer));
    const Answer isLegion = [&world](const Request& request) {
        // The sense is turned round against the check above: there the question is whether the
        // name is taken, here whether it is free.
        return Legions(world).isNameFree(request.get_param_value("username")) ? "0" : "1";
    };
    server_->Get("/names/check_guildname\\.cgi", serve(world, "guildName", isLegion));
    // The library tries patterns in the order of their registration. The broad one for reports
    // below would match this address and the arena's as well, and take 7 for the id in
    // "/reports/arena/3/7", so it has to come last.
    server_->Get("/reports/story_ranking/(\\w+)", serve(world, "report", [&world](const Request& request) {
                     return findRecord(world, request.matches[1]);
                 }));
    const Answer post = [&world](const Request& request) { return postQuestion(world, formOf(request)); };
    const Answer list = [&world](const Request& request) {
        return writeJson(listQuestions(world, formOf(request)));
    };
    server_->Post("/questions/question/post/question\\.cgi", serve(world, "questionPost", post));
    server_->Post("/questions/question/list/question_list\\.cgi", serve(world, "questionList", list));
    server_->Get("/reports/arena/(\\d+)/(\\d+)", serve(world, "report", [&world](const Request& request) {
                     return findArenaReport(world, request.matches[1], request.matches[2]);
                 }));
    // Clients choose a folder by the first letter of the id, and not all the same one.
    server_->Get("/reports/(?:.+/)?([^/]+)", serve(world, "report", [&world](const Request& request) {
                     // Only the part after the last slash counts: "/reports/a/b/x12" asks for
                     // "x12".
                     return world.findReport(request.matches[1]);
                 }));
    const Answer page = [](const Request& request) { return pageOf(request.matches[1]); };
    server_->Get("/pages/(\\w+)\\.html", serve(world, "pages", page, "text/plain")); // a browser shows it

    // This comes last, since handlers may not be added while requests are already being matched
    // against them.
    thread_ = std::thread([this] { server_->listen_after_bind(); });
}

Web::~Web() {
    // Without open there is no thread, and the loop below would wait forever for a server that
    // never runs.
    if (!thread_.joinable()) return;
    while (!server_->is_running()) std::this_thread::yield(); // a stop before the start would be forgotten
    server_->stop();
    // The thread uses server_, so it must be over before that is destroyed. It ends only after the
    // running handlers have, so requests that hang must be released first, and the caller may not
    // hold the world's lock.
    thread_.join();
}

} // namespace practice
