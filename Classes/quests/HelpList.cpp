/*
 * Opens a help window over the current scene and fills it with the topic asked for. The two hooks
 * make the window, add it to the scene and then load. ModelHelpSystem holds the texts, so the web
 * is asked only while its list of topics is empty; otherwise the page is drawn at once. Either way
 * showTopic turns the number into a place in that list, and the virtual show lays the topic out,
 * as paragraphs or as the plain lines of the VIP page.
 */
#include "Classes/quests/HelpList.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/SFScollArea.h"

using namespace engine;
using namespace ui;

namespace {

// An entry of just this text is a blank line: the book leaves a gap for it, the VIP page drops it.
constexpr std::string_view kFreeLine = "a";

template <class Book>
void open(int topic) {
    HelpList* book = make<Book>();
    scenes()->getCurrentScene()->addChild(book, SceneOrder::OverWindows);
    book->loadHelpData(topic);
}
const auto answered = hooks::HelpList::open.answer(open<HelpList>);
const auto answeredForVip = hooks::VipHelpList::open.answer(open<VipHelpList>);

const ModelList<ModelHelp>& topics() {
    return ModelHelpSystem::shared()->getTopics();
}

// Rules are numbered; what tells of an event, or of growing stronger, is not.
bool isNumbered(int topic) {
    // 1013 is numbered and 1014 is not; from there on only 1018 and 1030 are.
    constexpr int kFirstEvent = 1014, kLegionArmies = 1018, kRefining = 1030;
    return topic < kFirstEvent || topic == kLegionArmies || topic == kRefining;
}

} // namespace

void HelpList::loadHelpData(int topic) {
    topic_ = topic;
    if (!topics().empty()) return showTopic();
    // Each server has texts of its own: with the id 7 the name ends in help_7.json.
    const std::string address =
        formatString("%shelp_%d.json", Setting::shared()->gethelp(), ServerConfigInfo::serverData.get_id());
    HttpAsynchronousMgr::shared()->getData(address, {this, &HelpList::receive});
}

void HelpList::receive() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    if (http->getHttpCode() == 200) ModelHelpSystem::shared()->load(json::parse(http->getResult()));
    // The list decides, not the status: an answer of 200 without topics closes the window too.
    if (!topics().empty()) return showTopic();
    FlyWordView::showFlyWord("RegisterView_ConnError");
    closeCCWinForm();
}

// The last one where there is none of that number.
void HelpList::showTopic() {
    constexpr int kFirst = 1001;
    const int last = int(topics().size()) - 1;
    // 1001 is place 0. With 12 topics 1005 gives place 4, while 1040 and 7 both give 11. The list
    // must not be empty, which both callers see to.
    show(topics().at(size_t(topic_ < kFirst ? last : std::min(topic_ - kFirst, last))));
}

void HelpList::show(const ModelHelp& topic) {
    add(getPage(), label(topic.getTitle(), {.font = "font2", .size = "size14", .outline = "color_black"}),
        {480, 580});
    addParagraphs(topic.getContextList());
}

void HelpList::addParagraphs(const std::vector<std::string>& paragraphs) {
    constexpr float kGap = 14, kLine = 24, kBullet = 50; // the room that it takes
    const Rect page(80, 44, 800, 496);
    const float indent = isNumbered(topic_) ? kBullet : 0;
    const Style words{.size = "size20px", .colour = "color1"};
    Style wrapped = words;
    // The bullet's room comes off the width, so numbered text wraps at 750 and other text at 800.
    wrapped.box.width = page.size.width - indent;

    SFScollArea* area = add(getPage(), SFScollArea::scrollAreaWithRect(page), {page.origin});
    area->setLockHorizontal(true);
    // Heights count from the bottom, so the text starts at 496 and goes down, below zero when it
    // is longer than the page.
    float top = page.size.height;
    int number = 0;
    for (const std::string& entry : paragraphs) {
        if (entry == kFreeLine) {
            top -= kLine;
            continue;
        }
        Label* paragraph = label(entry, wrapped);
        paragraph->setAnchor(0, 1);
        area->addControl(paragraph, {indent, top});
        if (indent > 0) {
            Sprite* bullet = picture("circle.png");
            // Counted here and not for each entry, so that a blank line uses up no number.
            add(bullet, label(++number, words), {.from = Centre});
            area->addControl(bullet, {20, top - 14});
        }
        // A paragraph 48 high takes top from 496 to 434.
        top -= paragraph->getContentSize().height + kGap;
    }
}

void VipHelpList::show(const ModelHelp& topic) {
    const Rect page(50, 60, 670, 350);
    add(getPage(),
        label(topic.getTitle(),
              {.font = "font2", .size = "size14", .colour = "gold", .outline = "selFormLabStroke"}),
        {.at = {0, -56}, .from = UpCentre});
    std::vector<Node*> lines;
    for (const std::string& line : topic.getContextList()) {
        if (line != kFreeLine) lines.push_back(label(line, {.size = "size20px", .colour = "color1"}));
    }
    SFScollArea* area = add(getPage(), SFScollArea::scrollAreaWithRect(page), {page.origin});
    area->setLockHorizontal(true);
    area->addControl(column(lines, 24), {0, page.size.height});
}
