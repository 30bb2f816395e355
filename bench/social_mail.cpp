// What a full mailbox costs: 10,000 letters that were kept on this device.
#include "Classes/models/MailStore.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/social/MailViewTab.h"
#include "Classes/ui/SFTableView.h"
#include "bench/frame.h"
#include "tests/host.h"

using namespace engine;

namespace {

constexpr int kLetters = 10'000;

class Reader : public Host {
public:
    Reader() {
        canvas().setWatched(true);
        Json::Value page;
        for (int i = 0; i < kLetters; ++i) {
            Json::Value letter;
            letter["tp"] = MailStore::Player;
            letter["st"] = i;
            letter["sn"] = "Zhang";
            letter["ct"] = "Letter " + std::to_string(i) + std::string(200, '.');
            page["ml"].append(letter);
        }
        letters_.load(page);
    }
    void fill() { store().insert_mail(letters_.getCurrentPageMailList()); }
    void open() {
        window_ = add(MailViewTab::create());
        director().runFrame(0);
        glFinish();
    }
    void close() {
        LoadingMgr::shared()->reset(); // nobody answers here
        window_->removeFromParent();
        store().updateMailDel(store().selectTypeWithTeamEmail(MailStore::Inbox, MailStore::Every));
        frames().clear();
        textures().clear();
    }
    void turnPage(int tab) {
        static_cast<SFTableView*>(window_->getChildren().front().get())->setSelect(tab);
        director().runFrame(0);
        glFinish();
    }

private:
    static MailStore& store() { return gameWorld()->getModelMailData()->getStore(); }

    ModelMailData letters_;
    Ref<Node> window_;
};

// From the tap to the first picture, with nothing loaded yet; the oldest letters make room. Under 60 ms.
void openMails(benchmark::State& state) {
    Reader player;
    for (auto _ : state) {
        state.PauseTiming();
        player.fill();
        state.ResumeTiming();
        player.open();
        state.PauseTiming();
        player.close();
        state.ResumeTiming();
    }
}
BENCHMARK(openMails)->Unit(benchmark::kMillisecond)->Iterations(10);

// A page that lists all of them, since they have only just come: under 60 ms.
void listMails(benchmark::State& state) {
    constexpr int kSystem = 4, kPlayers = 3;
    Reader player;
    player.open();
    player.fill();
    for (auto _ : state) {
        player.turnPage(kPlayers);
        state.PauseTiming();
        player.turnPage(kSystem);
        state.ResumeTiming();
    }
    player.close();
}
BENCHMARK(listMails)->Unit(benchmark::kMillisecond)->Iterations(10);

} // namespace
