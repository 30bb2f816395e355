/*
 * Fetches a notice board as JSON from a given address and shows it as a scrolling list with a
 * heading, times and tips. open() puts an empty window into the current scene and starts the
 * request; receive() then either fills it through show() or closes it with a short message. The
 * window's button leads on to the help desk.
 */
#include "Classes/social/BroadcastView.h"

#include "Classes/models/ModelHelpSystem.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/social/QuestionTab.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/SFScollArea.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Style kWords{.colour = "color1"};
const Rect kNotices(80, 142, 800, 408);

// Registered while statics are initialised, so the hook has its answer without a call from
// elsewhere. The variable exists just for that effect.
const auto answered = hooks::BroadcastView::loadUrl.answer(BroadcastView::open);

// One below the other: each with its title on a plate, and its paragraphs.
SFScollArea* noticeList(const ModelList<ModelNotice>& notices) {
    constexpr float kIndent = 24, kWidth = 750;
    SFScollArea* area = SFScollArea::scrollAreaWithRect(kNotices);
    area->setLockHorizontal(true);
    float y = kNotices.size.height;
    // y is the top edge of the next thing and starts at the area's height, 408. The anchor at the
    // upper left makes things hang from it: a plate 40 high with a gap of 10 puts the next top at
    // 358.
    const auto addBelow = [&](Node* thing, float x, float gap) {
        thing->setAnchor(0, 1);
        area->addControl(thing, {x, y});
        y -= thing->getContentSize().height + gap;
    };
    for (const ModelNotice& notice : notices) {
        Label* title = label(notice.gettitle(), kWords);
        // Just a title that is too wide gets a box to wrap in, so the plate of a short one stays
        // as narrow as its words. The size must be read again afterwards, as wrapping changes it.
        if (title->getContentSize().width > kWidth) title->setBox({kWidth, 0});
        const Size size = title->getContentSize();
        Node* plate = panel("bg1.png", {size.width + 40, size.height + 10});
        add(plate, title, {.from = Centre});
        addBelow(plate, 0, 10);
        for (const std::string& paragraph : notice.getcontextList())
            addBelow(label(paragraph, {.colour = "color1", .box = {kWidth, 0}}), kIndent, 10);
        // Added to the gap of 10 after the last paragraph, this makes 20 between two notices.
        y -= 10;
    }
    return area;
}

} // namespace

void BroadcastView::open(const std::string& url) {
    // Without an address no window is made, just the message shown.
    if (url.empty()) return FlyWordView::showFlyWord("BroadcastView_NoNotice");
    BroadcastView* board = make<BroadcastView>();
    scenes()->getCurrentScene()->addChild(board, SceneOrder::Boards);
    board->loadUrl(url);
}

// Asked before the game is connected, too: a board that is not there is no reason to end it.
void BroadcastView::loadUrl(const std::string& url) {
    HttpAsynchronousMgr::shared()->getDataAnyway(url, {this, &BroadcastView::receive});
}

void BroadcastView::receive() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    // Anything but 200 is treated as a failure, and the result is not parsed.
    if (http->getHttpCode() != 200) {
        FlyWordView::showFlyWord("RegisterView_ConnError");
        return closeCCWinForm();
    }
    ModelNoticeRaw board;
    board.load(json::parse(http->getResult()));
    show(board);
}

void BroadcastView::show(const ModelNoticeRaw& board) {
    constexpr Style heading{.size = "size14", .outline = "form_title_stroke"};
    const Style tips{.colour = "color1", .box = {600, 0}};
    add(getPage(),
        {
            {fitWidth(label(board.getMainTitle(), heading), 780), {{480, 582}}},
            {noticeList(board.getNotices()), {kNotices.origin}},
            {label(board.getTimes(), {.size = "size2"}), {.at = {880, 124}, .anchor = MiddleRight}},
            {label(board.gettips(), tips), startingAt(80, 74)},
            {button(kBlueButton, "PayChannelView_SummitConfirm", {this, &BroadcastView::gotoQuestion}),
             {806, 74}},
        });
}

void BroadcastView::gotoQuestion() {
    closeCCWinForm();
    QuestionTab::switchHelpDesk();
}
