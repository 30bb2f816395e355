// Lists under a finger: who gets a tap, what a drag and a fling do, and what is drawn.
#include "Classes/ui/Layout.h"
#include "Classes/ui/Pages.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFGridView.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/SFRoll.h"
#include "Classes/ui/SFSlider.h"
#include "Classes/ui/TouchableCellBase.h"
#include "engine/input/touches.h"
#include "tests/host.h"

#include <gtest/gtest.h>

#include <functional>

using namespace engine;
using namespace ui;

namespace {

std::string heard;

std::string taken() {
    return std::exchange(heard, "");
}

// A row with a name and a button; both write down that they were tapped.
struct Row : TouchableCellBase {
    std::string name;

    static Row* create(const std::string& name, int index, Size size) {
        Row* row = make<Row>();
        row->name = name + std::to_string(index);
        row->setIndex(index);
        row->setContentSize(size);
        row->addTargetWithActionForControlEvents({row, &Row::choose}, UpInside);
        const Size ground{size.width - 10, size.height - 2};
        add(row, {
                     {panel(index % 2 ? "gride_cell_bg1.png" : "gride_cell_bg0.png", ground),
                      {.from = Centre, .anchor = Centre}},
                     {label(row->name), {.at = {20, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                     {button(kRedButton, row->name + "!", {row, &Row::press}),
                      {.at = {-100, 0}, .from = MiddleRight}},
                 });
        return row;
    }
    void choose() { heard += name + " "; }
    void press() { heard += name + "! "; }
};

SFGrideTableView* table(const std::string& name, Size view, int rows) {
    SFGrideTableView* table = SFGrideTableView::gridViewWithGrids(view, {.cell = {view.width, 80}});
    SFGridBase::Grids cells;
    for (int i = 0; i < rows; ++i) cells.push_back(Row::create(name, i, table->getMargin().cell));
    table->addGrids(cells);
    return table;
}

Point contentPlace(const SFGrideTableView* list) {
    return list->getScrollArea()->getContentLayer()->getPosition();
}

struct Lists : testing::Test {
    Host host;
    Stage& stage = host.stage;

    void SetUp() override { heard.clear(); }
    Point at(const std::string& text) { return stage.find(text)->getWorldBox().centre(); }
    void drag(const std::string& text, Point way) { stage.drag(at(text), at(text) + way); }
    template <class T>
    T* show(T* list, Point corner) {
        Node* page = Node::create();
        add(page, list, {corner, DownLeft, DownLeft});
        host.add(page);
        return list;
    }
};

// A ranking with titles and a chosen row, a strip of heroes, mails in a page and the hero heads, while one is
// dragged.
TEST(ListsLook, Look) {
    for (const Size shape : kShapes) {
        Host host(shape);
        SFForm* form = SFForm::formWithWidthAndHeight(960, 640, {.anim = false});
        SFGrideTableView* ranking = SFGrideTableView::gridViewWithGrids(
            {560, 240}, {.cell = {560, 60},
                         .titles = {std::string("Rank"), std::string("Player"), std::string("Level")}});
        SFGrideTableView* strip =
            SFGrideTableView::gridViewWithGrids({560, 110}, {.cell = {100, 110}, .horizontal = true});
        SFScollArea* page = SFScollArea::scrollAreaWithRect({0, 0, 320, 240});
        SFGridView* mails = SFGridView::gridViewWithGrids({.cell = {160, 50}, .columns = 2, .top = 10});
        SFRoll* heads = SFRoll::rollWithViewSize({320, 200});
        page->addControl(mails, {0, 240});
        heads->setCellSize({150, 60});
        for (int i = 0; i < 15; ++i) {
            const std::string number = std::to_string(i + 1);
            Node* row = Node::create();
            row->setContentSize(ranking->getMargin().cell);
            add(row, panel(i % 2 ? "gride_cell_bg1.png" : "gride_cell_bg0.png", {550, 58}), {{280, 30}});
            for (int column = 0; column < 3; ++column)
                add(row, label(number + "." + std::to_string(column + 1)),
                    {ranking->getColumnPosByCol(column), DownLeft, Centre});
            ranking->addGrid(row);
            Node* hero = Node::create();
            hero->setContentSize({100, 110});
            add(hero, {{panel("bg1.png", {90, 90}), {{50, 60}}},
                       {label("H" + number), {{50, 60}, DownLeft, Centre}}});
            strip->addGrid(hero);
            Node* mail = Node::create();
            mail->setContentSize({160, 50});
            add(mail, label("Mail " + number), {{10, 25}, DownLeft, MiddleLeft});
            mails->addGrid(mail);
            heads->addNode(button({"btn_2_n.png", "btn_2_t.png"}, number, {}), 0, i);
        }
        ranking->cellDidSelected(2, "gride_cell_bg_select.png");
        add(form->getContainer(), {{ranking, {{20, 190}, DownLeft, DownLeft}},
                                   {strip, {{20, 30}, DownLeft, DownLeft}},
                                   {page, {{610, 280}, DownLeft, DownLeft}},
                                   {heads, {{610, 40}, DownLeft, DownLeft}}});
        host.add(form);
        const Point middle = ranking->getWorldBox().centre();
        host.stage.press(middle);
        host.stage.move(middle + Point{0, 40});
        host.stage.save(engine::format("lists_%d", int(shape.width)));
    }
}

// A button in a cell in a list in a form in front of another list.
TEST_F(Lists, ATouchGoesWhereThePlayerMeansIt) {
    SFGrideTableView* behind = show(table("behind", {900, 600}, 12), {30, 20});
    stage.tap("behind1");
    stage.tap("behind2!");
    EXPECT_EQ(taken(), "behind1 behind2! ");

    SFForm* form = SFForm::formWithWidthAndHeight(800, 500, {.anim = false});
    SFGrideTableView* front = table("front", {700, 320}, 8);
    add(form->getContainer(), front, {{50, 40}, DownLeft, DownLeft});
    host.add(form);
    stage.save("lists_form");
    stage.tap("front0");
    stage.tap("front1!");
    EXPECT_EQ(taken(), "front0 front1! ");

    // Dragged by a button: the list moves, and nothing else happens.
    const Point rest = contentPlace(behind), before = at("front2");
    drag("front2!", {0, 40});
    EXPECT_NEAR(at("front2").y, before.y + 56, 0.1f);
    EXPECT_EQ(taken(), "");

    // What the list cuts off takes no taps, nor does anything behind the form, be it newer than the form.
    behind->removeAll();
    for (int i = 0; i < 12; ++i) behind->addGrid(Row::create("new", i, {900, 80}));
    const Rect list = front->getWorldBox();
    for (const Point beside : {Point{list.centre().x, list.top() + 20},
                               {list.right() - 100, list.top() + 20},
                               {list.centre().x, list.bottom() - 20},
                               {60, 300},
                               {800, 60}}) {
        stage.tap(beside);
        stage.drag(beside, beside + Point{0, 80});
    }
    EXPECT_EQ(taken(), "");
    EXPECT_EQ(contentPlace(behind), rest);

    // A button in a row that closes the form around itself.
    MenuItem* close =
        button(kRedButton, std::string("Close"), {static_cast<CCWinForm*>(form), &CCWinForm::closeCCWinForm});
    add(front->getGrids()[2], close, {{350, 40}});
    stage.tap("Close");
    stage.tap("new3");
    EXPECT_EQ(taken(), "new3 ");

    // In a form that is asked before all others, as dialogs are.
    SFForm* dialog = SFForm::formWithWidthAndHeight(800, 500, {.priority = -218, .anim = false});
    add(dialog->getContainer(), table("top", {700, 320}, 8), {{50, 40}, DownLeft, DownLeft});
    host.add(dialog);
    stage.tap("top0");
    stage.tap("top1!");
    EXPECT_EQ(taken(), "top0 top1! ");
}

TEST_F(Lists, FollowAFingerAndSpringBack) {
    SFGrideTableView* list = show(table("row", {600, 400}, 10), {100, 100});
    const float top = 400, end = 800; // where the content's upper edge may stand
    struct {
        const char* what;
        Point way;
        float seconds, after, rest;
    } const kDrags[] = {
        {"up: the content runs ahead of the finger", {0, 100}, 0.5f, top + 140, top + 140},
        {"sideways", {100, 0}, 0.1f, top + 140, top + 140},
        {"a trembling tap", {3, 8}, 0.1f, top + 140, top + 140},
        {"flung", {0, 50}, 0.05f, top + 210, top + 260},
        {"beyond the end", {0, 300}, 2, top + 680, end},
        {"beyond the start", {0, -320}, 2, top - 48, top},
    };
    for (const auto& [what, way, seconds, after, rest] : kDrags) {
        SCOPED_TRACE(what);
        stage.drag({400, 300}, Point{400, 300} + way, seconds);
        EXPECT_NEAR(contentPlace(list).y, after, 12); // it glides already
        stage.step(0.7f);
        EXPECT_NEAR(contentPlace(list).y, rest, 0.1f);
        EXPECT_FALSE(list->getScrollArea()->getIsScrolling());
    }
    stage.press({400, 300});
    stage.move({400, 340});
    stage.release({400, 400}); // further on than it was seen last
    EXPECT_NEAR(contentPlace(list).y, top + 140, 0.1f);
}

// A list that still glides is sent somewhere, or loses its rows.
TEST_F(Lists, RestWhereTheyAreSent) {
    SFGrideTableView* list = show(table("row", {600, 400}, 20), {100, 100});
    SFScollArea* area = list->getScrollArea();
    const float top = 400;
    stage.drag({400, 200}, {400, 350}, 0.05f); // flung
    area->scrollToTop();
    stage.step(1);
    EXPECT_NEAR(contentPlace(list).y, top, 0.1f);
    EXPECT_FALSE(area->getIsScrolling());

    area->scrollToBottomCell(20, 80);
    stage.drag({400, 200}, {400, 350}, 2); // beyond the end
    area->scrollToTop();
    stage.step(1);
    EXPECT_NEAR(contentPlace(list).y, top, 0.1f);

    area->scrollToBottomCell(20, 80);
    stage.drag({400, 200}, {400, 350}, 2);
    while (list->getGrids().size() > 3) list->removeGrid(list->getGrids().back());
    stage.step(1);
    EXPECT_NEAR(contentPlace(list).y, top, 0.1f);
}

TEST_F(Lists, ShowWhatIsInThem) {
    SFGrideTableView* list = show(table("row", {600, 400}, 9), {100, 100});
    EXPECT_TRUE(stage.sees("row0") && stage.sees("row4"));
    EXPECT_FALSE(stage.sees("row5"));
    list->getScrollArea()->scrollToBottomCell(9, 80);
    stage.step();
    EXPECT_TRUE(stage.sees("row8"));
    EXPECT_FALSE(stage.sees("row3"));

    // Rows go: no gap stays below the last one, and the highlight stays with its row.
    list->cellDidSelected(6, "gride_cell_bg_select.png");
    list->removeGrids({list->getGrids()[1], list->getGrids()[2]});
    stage.step(0.5f);
    EXPECT_NEAR(stage.find("row8")->getWorldBox().centre().y, 140, 1);

    // What a screen has hidden stays so, wherever the list goes.
    const Ref<Node> hidden = list->getGrids()[0];
    hidden->setVisible(false);
    list->getScrollArea()->scrollToTop();
    stage.step();
    EXPECT_FALSE(stage.sees("row0"));
    EXPECT_TRUE(stage.sees("row3"));

    // Emptied and filled again in any order.
    list->removeAll();
    stage.step(0.5f);
    list->insertGrid(Row::create("one", 1, {600, 80}), 0);
    list->insertGrid(Row::create("zero", 0, {600, 80}), 0);
    list->insertGrid(Row::create("later", 2, {600, 80}), 99, false);
    stage.step();
    EXPECT_GT(at("zero0").y, at("one1").y);
    EXPECT_FALSE(stage.sees("later2"));
    list->setVisibleIndex(2);
    EXPECT_TRUE(stage.tap("later2") && stage.tap("zero0!"));
    EXPECT_EQ(taken(), "later2 zero0! ");
}

TEST_F(Lists, GoSidewaysToo) {
    SFGrideTableView* strip =
        SFGrideTableView::gridViewWithGrids({500, 80}, {.cell = {200, 80}, .horizontal = true});
    for (int i = 0; i < 6; ++i) strip->addGrid(Row::create("cell", i, {200, 80}));
    show(strip, {100, 100});
    drag("cell1", {-150, 50});
    EXPECT_NEAR(contentPlace(strip).x, -150, 0.1f);
    strip->getScrollArea()->scrollToBottomCell(6, 200);
    stage.step();
    EXPECT_FALSE(strip->getGrids()[2]->isShown());
    EXPECT_TRUE(strip->getGrids()[3]->isShown() && stage.tap("cell5"));
    EXPECT_EQ(taken(), "cell5! "); // narrow cells: all button
}

// The chat: the newest line lies at the bottom, where the list rests, and the older ones are pulled down.
TEST_F(Lists, ARollMovesBetweenItsEnds) {
    struct Chat
        : Node { // itself takes all fingers, as a screen does on which things are dragged out of a list
        void onEnter() override {
            touches().add(this, -130, false);
            Node::onEnter();
        }
        bool ccTouchBegan(Touch*) override { return true; }
        void ccTouchEnded(Touch*) override { heard += "dropped "; }
        void bottom() { heard += "newest "; }
    };
    Chat* chat = make<Chat>();
    SFRoll* roll = SFRoll::rollWithViewSize({600, 300});
    roll->setCellSize({600, 80});
    roll->setFormBottomToTop(true);
    roll->setReachBottom({chat, &Chat::bottom});
    for (int i = 0; i < 6; ++i) roll->addNode(Row::create("line", i, {600, 80}), 0, i);
    add(chat, roll, {{100, 100}, DownLeft, DownLeft});
    host.add(chat);
    EXPECT_NEAR(at("line0").y, 140, 0.1f);

    stage.tap("line1");
    stage.tap("line2!");
    EXPECT_EQ(taken(), "dropped line1 dropped line2! ");
    drag("line2!", {0, -100});
    EXPECT_EQ(taken(), "dropped ");
    EXPECT_NEAR(at("line1").y, 120, 0.1f);
    drag("line3", {0, 20});

    drag("line3", {60, 20}); // slanted
    EXPECT_NEAR(at("line1").y, 160, 0.1f);
    roll->setGivesThings(true);
    drag("line3", {60, -20}); // it pulls at the line
    EXPECT_NEAR(at("line1").y, 160, 0.1f);
    drag("line3", {0, -20});

    // With a second finger on it nothing moves, and one that got lost blocks nothing.
    stage.press({300, 200});
    stage.press({300, 300}, 1);
    stage.move({300, 260});
    EXPECT_NEAR(at("line1").y, 140, 0.1f);
    host.add(chat);
    stage.release({300, 260});
    stage.release({300, 300}, 1);
    taken();
    drag("line2", {0, 200});
    EXPECT_NEAR(at("line0").y, 140, 0.1f);
    EXPECT_EQ(taken(), "newest dropped ");
}

TEST_F(Lists, ARollGoesToItsEnd) {
    SFRoll* roll = SFRoll::rollWithViewSize({600, 240});
    roll->setCellSize({300, 80});
    for (int i = 0; i < 20; ++i) roll->addNode(Row::create("hero", i, {300, 80}), 0, i);
    show(roll, {100, 100});
    roll->rollToBottom();
    stage.step();
    EXPECT_NEAR(at("hero14").y, 300, 0.1f);
    EXPECT_NEAR(at("hero19").y, 140, 0.1f);
}

TEST_F(Lists, ARowHigherThanItsCellIsSeenToItsEnd) {
    SFRoll* roll = SFRoll::rollWithViewSize({600, 300});
    roll->setCellSize({600, 80});
    for (int i = 0; i < 6; ++i) roll->addNode(ColourLayer::create({}, 255, {600, 160}), 0, i);
    host.add(roll);
    roll->setRollPosition({0, 300 + 100});
    EXPECT_FALSE(roll->getNode(0)->isHidden());
    roll->setRollPosition({0, 300 + 130});
    EXPECT_TRUE(roll->getNode(0)->isHidden());
}

} // namespace

// A list of eight a page. What the server says stands on the left, what is asked for then on the right.
TEST(UiLists, areTurnedPageByPage) {
    struct Reader : Node {
        void request(Pages* pages) { heard = formatString("%d-%d", pages->getFirst(), pages->getEnd()); }
    };
    const Ref<Reader> reader = make<Reader>();
    const struct {
        int first, end, count;
        const char *number, *previous, *next;
    } kCases[] = {
        {0, 8, 8, "1/1", "first", "last"},
        {0, 8, 9, "1/2", "first", "8-9"},
        {8, 16, 17, "2/3", "0-8", "16-17"},
        {16, 17, 17, "3/3", "8-16", "last"},
        {12, 17, 17, "3/3", "8-16", "last"}, // somebody else's pages
        {12, 16, 40, "2/5", "8-16", "20-28"},
        {0, 0, 0, "1/0", "first", "last"},
        {-5, 2000000000, 1000000000, "125000000/125000000", "first", "last"},
    };
    for (const auto& [first, end, count, number, previous, next] : kCases) {
        Host host;
        Pages* const pages =
            add(host.window(), Pages::create(8, {reader.get(), &Reader::request}), {{480, 300}});
        pages->show(first, end, count);
        EXPECT_TRUE(host.stage.sees(number)) << number;
        for (const bool isBack : {true, false}) {
            const std::string expected = isBack ? previous : next;
            host.stage.tap(text(isBack ? "ResourceView_LastZone" : "ResourceView_NextZone"));
            if (heard.empty() && host.stage.sees(text("KindomFightApplyListView_FirstPage"))) heard = "first";
            if (heard.empty() && host.stage.sees(text("KindomFightApplyListView_LastPage"))) heard = "last";
            EXPECT_EQ(taken(), expected) << number;
            host.stage.step(5); // what it said is gone
        }
    }

    Host host;
    Pages* const pages = add(host.window(), Pages::create(8, {reader.get(), &Reader::request}));
    pages->open(16); // a new entry, after sixteen others
    EXPECT_EQ(taken(), "16-24");
    pages->show(16, 17, 17);
    EXPECT_EQ(taken(), "");
    pages->show(16, 16, 16); // it has gone, and with it the page
    EXPECT_EQ(taken(), "8-16");

    pages->setPosition({480, 300});
    pages->show(0, 8, 80);
    const Point next = host.stage.find(text("ResourceView_NextZone"))->getWorldBox().centre();
    for (int first = 8; first <= 32; first += 8) { // he leafs on while the answers come
        host.stage.press(next);
        host.stage.release(next);
        EXPECT_EQ(taken(), formatString("%d-%d", first, first + 8));
        touches().surprise();
        pages->show(first, first + 8, 80);
        host.stage.step(0.15f);
    }
}
