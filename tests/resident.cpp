/*
 * Lets one game client live through simulated days against a server in the same process and tells
 * what has grown meanwhile. The constructor prepares the server's document and the castle;
 * spendAYear() then measures, lets the days pass and measures again in the same way. live() draws
 * the frames and calls strike() when the hour changes, which brings news and goods and sends the
 * player somewhere. Trouble on the way doesn't stop the run: it is kept in trouble_ and returned
 * behind the growth, so an empty string means that nothing was noticed.
 */
#include "tests/resident.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"

#include <climits>
#include <malloc.h>

using namespace engine;

namespace {

// What other players, the services and the calendar send without being asked.
constexpr struct {
    int message;
    const char* msg;
} kNews[] = {
    {11406, "[1]"},                                                   // a mail
    {11500, R"([{"ai": 1, "cl": [{"lv": 1, "ft": 1}]}])"},            // the day's quest is done
    {11703, R"([0, 0, 0, 1, [{"ai": 4, "na": "Guan"}]])"},            // who would join the legion
    {12100, R"([{"al": [{"id": 1, "ic": 1}, {"id": 2, "ic": 0}]}])"}, // quests
    {12500, R"([0, {"id": 101, "ts": 1}])"},                          // the target is reached
    {13202, "[]"},                                                    // a gift of the shop
    {13244, R"([[{"id": 1, "time": 3600}]])"},                        // an item works for a while
};

int countNodes(const Node* node) {
    int count = 1;
    for (const Ref<Node>& child : node->getChildren()) count += countNodes(child);
    return count;
}

// What the game has on its heap. The server lives here too, and remembers more each day; but its threads have
// heaps of their own, which are listed after the first one.
int countKilobytes() {
    char* text = nullptr;
    size_t size = 0;
    FILE* const list = open_memstream(&text, &size);
    malloc_info(0, list);
    // Only closing makes text and size final. The buffer is ours from then on and has to be freed,
    // which is why heap is a copy.
    std::fclose(list);
    const std::string_view all(text, size);
    const std::string heap(all.substr(0, all.find("</heap>")));
    std::free(text);
    // Takes the first size behind the given words: <total type="fast" count="3" size="96"/> gives
    // 96. Words that aren't there give 0, as a search from npos finds nothing.
    const auto bytes = [&heap](const char* kind) {
        constexpr std::string_view kSize = "size=\"";
        const size_t place = heap.find(kSize, heap.find(kind));
        return place == heap.npos ? 0 : std::atoll(heap.c_str() + place + kSize.size());
    };
    const int64_t large = int64_t(mallinfo2().hblkhd);
    // What the heap holds, less its free chunks, plus the blocks mapped on their own: 1048576 -
    // 40960 - 215040 + 262144 bytes are 1030 KB.
    return int((bytes("system type=\"current\"") - bytes("total type=\"fast\"") -
                bytes("total type=\"rest\"") + large) /
               1024);
}

} // namespace

Resident::Resident() {
    const int64_t now = server.now();
    server.edit([now](Json::Value& document) { document["opened"] = Json::Int64(now); }); // it is spring
    start();
    play("Zhao");
    server.edit([](Json::Value& document) {
        Json::Value& lord = *document["players"].begin();
        lord["playerInfo"]["gs"] = 12000;
        lord["castle"]["bl"].clear();
        for (const int id : {0, 2, 6, 7, 8, 10, 11, 15, 19}) {
            Json::Value building;
            building["rid"] = id;
            building["lv"] = 60;
            lord["castle"]["bl"].append(building);
        }
    });
    pass(3);
}

void Resident::live(float days, float speed) {
    // Seconds of game time in a frame. At speed 60 that is one second, and an hour takes 3600
    // frames.
    const float frame = speed / 60;
    for (const double end = hours_ + 24 * double(days); hours_ < end;) {
        if (isBusy()) rest(); // the wire is no faster than ever
        const int hour = int(hours_);
        host.stage.frame(frame);
        hours_ += double(frame) / 3600;
        // One strike for a change, however great: a frame longer than an hour would pass over
        // some.
        if (int(hours_) != hour) strike(int(hours_));
    }
}

void Resident::strike(int hour) {
    // Differs from the hour before (1023 at hour 23, 1000 at hour 24), so the bar can't pass with
    // its old number.
    const int goods = 1000 + hour % 24;
    for (const auto& [message, msg] : kNews) server.push(message, json::parse(msg));
    server.edit([goods](Json::Value& document) {
        Json::Value& lord = (*document["players"].begin())["playerInfo"];
        for (const char* good : {"gl", "sl", "fd", "sn", "jg", "ww"}) lord[good] = goods;
    });
    if (!patiently([&] { return host.stage.sees(convertToString(goods)); }))
        complain("the bar is late", hour);
    // Hour 12 travels, hour 13 opens the windows, hour 15 visits the hall; hours 14, 16 and 17
    // bring only the news.
    if (hour % 6 == 0) travel();
    if (hour % 6 == 3) visitHall(hour);
    if (hour % 6 == 1) visitEvents();
    if (isBusy()) complain("busy", hour);
    if (!complaint().empty()) complain(complaint(), hour);
}

void Resident::complain(const std::string& what, int hour) {
    // The first trouble stays, with its hour; later ones are dropped.
    if (trouble_.empty()) trouble_ = formatString("%s after %d hours", what, hour);
}

void Resident::travel() {
    SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true);
    pass(0.5f);
    ActiveOption::openCastleView();
    pass(2);
    rest();
}

void Resident::visitHall(int hour) {
    constexpr int kHall = 300;
    constexpr Point kLevy{267, 148};
    rest();
    host.stage.tap(host.stage.find(kHall));
    tapAt(kLevy);
    if (!sees("TaxView_Levy")) complain("no way to the levy", hour);
    rest();
    host.stage.back();
}

void Resident::visitEvents() {
    for (const char* const window : {"LargeActivityPage", "KindomFightKingView", "KindomFightPanelView"}) {
        rest();
        ActiveOption::openOver(window);
        rest();
        host.stage.back();
    }
}

Resident::Household Resident::count() {
    rest();
    Household least{INT_MAX, INT_MAX, 0, 0};
    for (int second = 0; second < 100; ++second) {
        // Passing objects come and go, so the lowest number in 100 frames counts.
        host.stage.frame(1);
        least.objects = std::min(least.objects, Object::countAlive());
        least.nodes = std::min(least.nodes, countNodes(director().getScene()));
    }
    // Observers are found by name only: those outside -1000 to 13999 are not counted.
    for (int id = -1000; id < 14000; ++id) least.observers += notices().count(convertToString(id));
    least.kilobytes = countKilobytes();
    return least;
}

std::string Resident::spendAYear(float speed) {
    constexpr int kDays = 4, kNoise = 64; // KB
    const Household before = count();
    live(kDays, speed);
    const Household after = count();
    std::string grown;
    const auto compare = [&](const char* what, int then, int now, int allowed) {
        std::printf("%s: %d, a year later %d\n", what, then, now);
        // With 100 objects before, 103 are still accepted after the four days and 104 are
        // reported.
        if (now > then + allowed) grown += formatString("%s: %d, then %d. ", what, then, now);
    };
    compare("objects", before.objects, after.objects, kDays - 1); // one a day is too much
    compare("nodes", before.nodes, after.nodes, kDays - 1);
    compare("observers", before.observers, after.observers, 0);
    compare("KB", before.kilobytes, after.kilobytes, kNoise);
    return grown + trouble_;
}
