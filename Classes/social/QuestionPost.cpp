/*
 * Builds the form for a new question and sends it to the help desk. The submit button checks the
 * length and posts the text with the index of the chosen type, the server and the player; the
 * answer comes back to respond. Only an accepted question empties the field; after a failure the
 * words stay for another try.
 */
#include "Classes/social/QuestionPost.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/Draft.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/WritingRules.h"

using namespace engine;
using namespace ui;

bool QuestionPost::init(const std::string& text) {
    if (!Layer::init()) return false;
    constexpr Style kCaption{.font = "font3", .size = "size2", .colour = "yellow_1"};
    constexpr Style kType{.font = "font3", .size = "size2", .colour = "white_1"};
    constexpr Size kBox{700, 260};

    // The order counts: the index of the chosen button is what goes out as the type.
    SFRadioButtonGroup::Buttons types;
    for (const char* type :
         {"QuestionPost_Bug", "QuestionPost_Complaints", "QuestionPost_Recommend", "QuestionPost_Other"})
        types.push_back(SFRadioButton::radioButtonWithLabel(label(type, kType)));
    types_ = SFRadioButtonGroup::radionButtonGroupWith(types);
    types_->alignItemsHorizontallyWithPadding(60);

    question_ = field(kBox, {.ground = "bg1.webp", .maxLength = writing::kLongestQuestion});
    // The parameter hides the function text, hence the two colons.
    question_->setPlaceholder(::text("QuestionPost_InputQuestion"));
    setQuestionStr(text);
    Draft::keep(question_, "question" + text); // one about an order has a place of its own

    Label *about = label("QuestionPost_Type", kCaption), *content = label("QuestionPost_Content", kCaption);
    // The captions start at 100, so both inputs begin 10 beyond the wider one: with widths of 80
    // and 100, left is 210, and the submit button ends at 910 with the right edge of the box.
    const float left = 110 + std::max(about->getContentSize().width, content->getContentSize().width);
    const Callback submit(this, &QuestionPost::buttonCallBack);
    add(this, {
                  {about, startingAt(100, 480)},
                  {types_, startingAt(left, 480)},
                  {picture("h_line_1.png"), {{480, 440}}},
                  {content, startingAt(100, 380)},
                  {question_, {.at = {left, 400}, .anchor = UpLeft}},
                  {label("QuestionPost_Feedback", {.size = "size2", .box = {540, 80}}),
                   {.at = {left, 120}, .anchor = UpLeft}},
                  {button(kRedButton, "QuestionPost_Submit", submit),
                   {.at = {left + kBox.width, 130}, .anchor = UpRight}},
              });
    return true;
}

void QuestionPost::buttonCallBack() {
    const int length = TarroShare::getStrLength(getQuestionStr());
    if (length == 0) return FlyWordView::showFlyWord("QuestionPost_ContentNotNull");
    if (length > writing::kLongestQuestion) return FlyWordView::showFlyWord("QuestionPost_NumberLimit");

    GetHttp* request = GetHttp::getHttpWithUrl(ServerInfoItem::getQuestPost() + "question.cgi");
    request->addParams("server_id", convertToString(ServerConfigInfo::serverData.get_id()));
    request->addParams("question", getQuestionStr());
    request->addParams("type", convertToString(types_->getSelectedIndex()));
    request->addParams("userid", convertToString(gameWorld()->getModelPlayerInfo()->getPlayerId()));
    request->postWeb({this, &QuestionPost::respond});
}

// The body is a bare code compared as text: 0 is success, 3 has its own message, and whatever else
// comes counts as not submitted, an empty body too. The status is looked at first, so a failed
// request is told as a network error whatever its body holds.
void QuestionPost::respond() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    if (http->getHttpCode() != 200) return FlyWordView::showFlyWord("QuestionList_NetError");
    const std::string& answer = http->getResult();
    if (answer == "3") return FlyWordView::showFlyWord("QuestionPost_MaxQuestionNum");
    if (answer != "0") return FlyWordView::showFlyWord("QuestionPost_SubmitNotSuccess");
    setQuestionStr("");
    FlyWordView::showFlyWord("QuestionPost_SubmitSuccess");
}
