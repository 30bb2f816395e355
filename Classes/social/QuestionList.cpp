/*
 * Shows the player's questions in a list on the left and the chosen one in full on the right.
 * Entering the layer builds the list and asks for the first page; the answer goes through the
 * shared ModelQuestion, and its rows become cells appended to those already there. A page that
 * brings questions selects its first one, which fills the right side, and ends in a cell for the
 * next page if there is one. Leaving drops all nodes, and the null list then tells a late answer
 * that nobody waits for it.
 */
#include "Classes/social/QuestionList.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Listing.h"

using namespace engine;
using namespace ui;

// --- a question in the list

namespace {

constexpr Size kCell{430, 86}, kCard{400, 80};

// As much of a question as a cell holds.
std::string beginning(const std::string& question) {
    // The limit is in bytes, and the count that segmentation returns for it is the length of the
    // cut. The dots come on top: if it returns 23 for a question of 40 bytes, the cell shows 26.
    constexpr int kBytes = 23;
    const std::string begin = question.substr(0, size_t(TarroShare::segmentation(question, kBytes)));
    return begin == question ? question : begin + "...";
}

} // namespace

bool QuestionListCell::init(const ModelQuestionList& question) {
    if (!TouchableCellBase::init()) return false;
    question_ = question;
    setContentSize(kCell);
    selected_ = rowGround(kCard, 0);
    const bool isAnswered = question.getQuestionState() == 1;
    Label* state =
        label(isAnswered ? "QuestionListCell_Reply" : "QuestionListCell_NotReply", {.size = "size2"});
    state->setColor(isAnswered ? Colour(0, 255, 0) : Colour(255, 255, 0));
    add(this, {
                  {rowGround(kCard, 1), {.from = Centre, .anchor = Centre}},
                  {selected_, {.from = Centre, .anchor = Centre, .tag = 0}},
                  {label(beginning(question.getQuestion()),
                         {.font = "font2", .size = "size2", .colour = "color4", .box = {270, 0}}),
                   {.at = {30, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                  {state, {.at = {-30, 0}, .from = MiddleRight, .anchor = MiddleRight}},
              });
    setSelectbg(false);
    return true;
}

// --- the list

void QuestionList::onEnter() {
    list_ = SFGrideTableView::gridViewWithGrids({430, 500},
                                                {.cell = kCell, .topLine = false, .bottomLine = false});
    add(this, list_, {.at = {30, 40}, .anchor = DownLeft});
    Layer::onEnter();
    senderHttp(0);
}

// onEnter builds everything anew, so nothing may remain here. A chosen_ left over would make the
// next first page look like a later one, and it would come without its panels.
void QuestionList::onExit() {
    Layer::onExit();
    removeAllChildren();
    list_ = nullptr;
    more_ = nullptr;
    chosen_ = nullptr;
    content_ = nullptr;
}

void QuestionList::senderHttp(int page) {
    GetHttp* request = GetHttp::getHttpWithUrl(ServerInfoItem::getQuestList() + "question_list.cgi");
    request->addParams("server_id", convertToString(ServerConfigInfo::serverData.get_id()));
    request->addParams("page", convertToString(page));
    request->addParams("userid", convertToString(gameWorld()->getModelPlayerInfo()->getPlayerId()));
    request->postWeb({this, &QuestionList::respond});
}

// A failed request or an answer that is no array leaves the list as it was, with the cell for
// more, so the player can press it again.
void QuestionList::respond() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    const Json::Value page = json::parse(http->getResult());
    if (http->getHttpCode() != 200 || !page.isArray())
        return FlyWordView::showFlyWord("QuestionList_NetError");
    ModelQuestion::shared()->load(page);
    if (list_) insertScrollInfo();
}

// chosen_ is null until the first questions have arrived, so it tells the first page from later
// ones: only then are the panels, or the words about an empty list, added.
void QuestionList::insertScrollInfo() {
    const ModelList<ModelQuestionList>& page = ModelQuestion::shared()->getmodelQuestionList();
    if (page.size() < 2) {
        if (!chosen_) add(this, nobodyHere("QuestionList_Nothing"), {.at = {480, 290}, .anchor = Centre});
        return;
    }
    if (!chosen_)
        add(this, {{panel("bg1.webp", {430, 520}), {.at = {30, 30}, .anchor = DownLeft, .z = -1}},
                   {panel("bg1.webp", {450, 520}), {.at = {480, 30}, .anchor = DownLeft, .z = -1}}});
    // The old cell for more goes first, so that the new questions follow the old ones directly and
    // the new cell is last again.
    if (more_) list_->removeGrid(more_);
    more_ = nullptr;

    SFGridBase::Grids cells;
    for (size_t i = 1; i < page.size(); ++i) { // the first row tells which page it is
        QuestionListCell* cell = QuestionListCell::questionListCell(page.at(i));
        cell->addTargetWithActionForControlEvents({this, &QuestionList::cellCallBack}, SFControl::UpInside);
        if (i == 1) cellCallBack(cell);
        cells.push_back(cell);
    }
    // The number comes from the answer, not from the request, which starts at 0. Page 1 of 3 gets
    // a cell that asks for page 2; page 3 of 3 gets none.
    const int number = page.at(0).getPageNum();
    if (number < page.at(0).getTotalPage()) {
        more_ = Node::create();
        more_->setContentSize(kCell);
        const Callback next(this, &QuestionList::senderHttp, number + 1);
        Node *words = textButton("QuestionList_LookMore", next, {.size = "size2"}),
             *arrow = button({"question_n.png", "question_t.png"}, next);
        add(more_, line({words, arrow}, 10), {.from = Centre, .anchor = Centre});
        cells.push_back(more_);
    }
    list_->addGrids(cells);
}

// --- the chosen question

void QuestionList::cellCallBack(QuestionListCell* cell) {
    if (chosen_) chosen_->setSelectbg(false);
    chosen_ = cell;
    chosen_->setSelectbg(true);
    updateQuesiontContent(cell->getQuestion());
}

void QuestionList::updateQuesiontContent(const ModelQuestionList& question) {
    constexpr float kWidth = 410, kBetween = 24;
    const bool isAnswered = question.getQuestionState() == 1;
    const struct {
        Text words;
        const char* colour;
        float above = 0;
    } kLines[] = {
        {gameWorld()->getModelPlayerInfo()->getNickName() + ":", "gold"},
        {question.getQuestion(), "white_1"},
        {question.getQuestionTime(), "yellow_1"},
        {"QuestionList_GM", "gold", kBetween},
        {isAnswered ? question.getReply() : text("QuestionList_WaitMoment"), "white_1"},
        {question.getReplyTime(), "yellow_1"},
    };
    Node* letter = Node::create();
    // The lines hang one below another from 0 downwards, since their heights are known only once
    // the words are wrapped. After three lines of 20 each, end is -60; the fourth keeps 24 more
    // away and starts at -84. In the end, -end is the height of the whole, and the letter hangs
    // from the upper left corner of a cell of that size.
    float end = 0;
    for (const auto& [words, colour, above] : kLines) {
        const Label* line = add(letter, label(words, {.colour = colour, .box = {kWidth, 0}}),
                                {.at = {0, end - above}, .anchor = UpLeft});
        end = line->getBoundingBox().bottom();
    }
    Node* cell = Node::create();
    cell->setContentSize({kWidth, -end});
    add(cell, letter, {.from = UpLeft});

    if (content_) content_->removeFromParent();
    content_ = add(this, SFRoll::rollWithViewSize({440, 500}), {.at = {480, 40}});
    content_->setCellSize(cell->getContentSize());
    content_->addNode(cell);
}
