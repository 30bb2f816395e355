/*
 * Lets the player refine the attributes of a worn piece, for silver or for gold, then keep the old
 * values or take the new ones, and open further attributes for gold. After init, load names the
 * piece by id, hero and slot and builds the contents. Clicks send requests, and the messages that
 * come back lead to updateItem, which redraws everything from the game's data. No copy of the
 * piece is held: each step looks it up again through getEuqipNewDate, and most close the view if
 * it is gone.
 */
#include "Classes/equipment/Show_Wash_View.h"

#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/RefineConstant.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/WhyNot.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Style kHeading{.font = "font2", .size = "size2", .colour = "yellow_1"};
constexpr Point kPicture{110, 506};

void show(Label* label, const RefineLine& line) {
    label->setString(line.text);
    label->setColor(line.colour);
}

} // namespace

bool Show_Wash_View::init() {
    if (!initWH(kWindowWidth, kWindowHeight)) return false;
    getForm()->setTitle("washView_washTitle");
    notify_.addObserver(ModelEquipmentModelData::kNews, this, &Show_Wash_View::updateItem);
    notify_.addObserver(ModelGeneral::kNews, this, &Show_Wash_View::updateItem);
    notify_.addObserver(messages.decideRefining, this, &Show_Wash_View::updateItem);
    // The answer to an opening has its own handler because it can be a refusal; the other messages
    // just redraw.
    notify_.addObserver(messages.openAttribute, this, &Show_Wash_View::receiveOpenResponse);
    return true;
}

void Show_Wash_View::load(int itemId, int heroId, int slot) {
    item_ = itemId;
    hero_ = heroId;
    slot_ = slot;
    const ModelEquipmentData* item = getEuqipNewDate();
    if (!item) return;
    initHeroInfo(*item);
    for (size_t i = 0; i < kMost; ++i) initRow(i);
    initChoices();
    // Has to come last: it fills the stars, the rows and the buttons made above, and updateRow
    // asks mode_ which way of refining is chosen.
    updateItem();
}

void Show_Wash_View::closeCCWinForm() {
    // The news goes out while the view is still in place. Removal may drop the last reference to
    // it, so callers return at once and touch nothing more.
    SFGameSimulator::sendLocal(LocalMessage::Refined);
    removeFromParent();
}

// --- what it shows

void Show_Wash_View::initHeroInfo(const ModelEquipmentData& item) {
    const ModelEquipmentRawData& row = item.getEquipmentRawData();
    Label* name = label(row.getName());
    name->setColor(row.getEquipmentColor());
    stars_ = Node::create();
    add(getContainer(),
        {
            {picture(TarroShare::getEquipmentImageFile(item.getRid())), {kPicture}},
            {stars_, {kPicture - Point{0, 48}}},
            {column({name, label("Show_wash_View_LackColor", {.size = "size2", .colour = "gold"})}, 10),
             {{180, 540}}},
            {Purse::create(), {{680, 526}}},
            {helpButton(1030), {{886, 528}}},
            {picture("legion_wline.png"), {{480, 440}}},
            {label("Show_wash_View_Now", kHeading), startingAt(50, 414)},
            {label("Show_wash_View_New", kHeading), startingAt(364, 414)},
            {picture("legion_wline.png"), {{480, 226}}},
        });
}

void Show_Wash_View::initRow(size_t index) {
    // The rows lie at 374, 318, 262 and so on downwards, between the two dividing lines.
    const float y = 374 - 56 * float(index);
    Row& row = rows_[index];
    row.present = label("");
    row.fresh = label("");
    row.arrow = picture("arrow_up_news.png");
    row.lock = SFCheckBox::checkBox(picture("lock_back.png"), picture("lock_true.png"));
    row.lock->setClickCallBack({this, &Show_Wash_View::checkBoxControl});
    // The button carries its row number, as it serves two ends: it opens a closed attribute and
    // locks an open one. clickLink tells them apart.
    row.link =
        textButton("washView_baiJinOpen", {this, &Show_Wash_View::clickLink, int(index)}, {.colour = "gold"});
    giveName(row.link, "attribute " + convertToString(int(index)));
    add(getContainer(), {
                            {row.present, startingAt(50, y)},
                            {row.arrow, {{330, y}}},
                            {panel("bg1.webp", {320, 44}), {{520, y}}},
                            {row.fresh, {.at = {520, y}, .anchor = Centre}},
                            {row.lock, startingAt(710, y)},
                            {row.link, startingAt(770, y)},
                        });
}

void Show_Wash_View::initChoices() {
    const auto choice = [&](const std::string& words, const char* colour) {
        return SFRadioButton::radioButtonWithLabel(label(words, {.colour = colour}),
                                                   picture("checkbox_check_false.png"),
                                                   picture("checkbox_check_true.png"));
    };
    // The prices are written into the labels once, here; clickWasButton asks for them again when
    // it checks the purse.
    const int silver = RefineConstant::getRefineSilverFormEquipmentId(item_),
              gold = RefineConstant::getRefineGlodFormEquipmentId(item_);
    SFRadioButton* modes[] = {choice(text("washView_normalWash", silver), "yellow_2"),
                              choice(text("washView_directWash", gold), "color3")};
    // The order in the group matters: the selected index is compared with Normal and Direct
    // everywhere else.
    mode_ = SFRadioButtonGroup::radionButtonGroupWith({modes[Normal], modes[Direct]});
    mode_->alignItemsHorizontallyWithPadding(60);
    // Changing the way of refining redraws the rows, since the locks are shown for gold alone.
    for (SFRadioButton* mode : modes) mode->setTarget({this, &Show_Wash_View::updateItem});

    wash_ = button({kRedButton.normal, kRedButton.pressed, kBlueButton.disabled}, "washView_wash",
                   {this, &Show_Wash_View::clickWasButton});
    giveName(wash_, "refine"); // the title has the same words
    keep_ = button(kRedButton, "washView_keep", {this, &Show_Wash_View::clickKeepButton});
    replace_ = button(kRedButton, "washView_replace", {this, &Show_Wash_View::sendReplaceRequest});
    add(getContainer(), {
                            {mode_, {.at = {480, 174}, .anchor = Centre}},
                            {wash_, {{480, 84}}},
                            {keep_, {{270, 84}}}, // not where the finger is that has refined
                            {replace_, {{690, 84}}},
                        });
}

// As the hero wears it now; nothing when he has laid it off, or left.
const ModelEquipmentData* Show_Wash_View::getEuqipNewDate() const {
    const ModelHero* hero = gameWorld()->getModelGeneral()->getActiveList().find(hero_);
    const ModelEquipmentData* const worn = hero ? hero->getWorn(slot_) : nullptr;
    // The id is compared as well, because another piece may have taken the slot in the meantime.
    return worn && worn->getId() == item_ ? worn : nullptr;
}

void Show_Wash_View::updateItem() {
    const ModelEquipmentData* item = getEuqipNewDate();
    if (!item) return closeCCWinForm();
    for (size_t i = 0; i < kMost; ++i) updateRow(i, *item);

    stars_->removeAllChildren();
    // A single open attribute earns no star; from two on there is one star for each, up to the
    // number of rows.
    const int open = std::min(item->getRefineAttNum(), int(kMost)), stars = open > 1 ? open : 0;
    if (stars > 0) add(stars_, picture("star_back.png"));
    // Centres the stars round the middle: three stand at -30, 0 and 30, two at -15 and 15.
    for (int i = 0; i < stars; ++i)
        add(stars_, picture("equip_star.png"), {{30 * (float(i) - float(stars - 1) / 2), 0}});

    // While a result waits for a decision, the button for refining gives way to the two for
    // keeping and replacing.
    const bool isPending = item->hasAttForChange();
    const bool isRefinable = item->getEquipmentRawData().getColor() >= equipment::Yellow;
    mode_->setVisible(isRefinable); // nothing else has a price
    wash_->setVisible(!isPending);
    // Two different reasons for a piece without an open attribute: a yellow or finer one can still
    // get its first, a plainer one has the wrong colour.
    sayWhyNot(wash_, item->hasRefineAtt() ? ""
                     : isRefinable        ? "Show_wash_ViewTips"
                                          : "Show_wash_View_LackColor");
    keep_->setVisible(isPending);
    replace_->setVisible(isPending);
}

void Show_Wash_View::updateRow(size_t index, const ModelEquipmentData& item) {
    constexpr const char* kClosed[kMost] = {"Show_wash_ViewTips", "Show_wash_View_OpenVip2",
                                            "Show_wash_View_OpenVip7"};
    const int color = item.getEquipmentRawData().getColor();
    const bool isDirect = mode_->getSelectedIndex() == Direct;
    // Attributes open from the top down: with two open, rows 0 and 1 are open and the rest closed.
    const bool isOpen = index < size_t(item.getRefineAttNum());
    Row& row = rows_[index];
    row.lock->setVisible(isOpen && isDirect);
    // On an open row the link stands for the lock and goes with it. On a closed row it offers the
    // opening, to yellow or finer pieces and to those that already have a refined attribute.
    row.link->setVisible(isOpen ? isDirect : color >= equipment::Yellow || item.hasRefineAtt());
    row.link->setString(text(isOpen ? "washView_jinZhuanOpen" : "washView_baiJinOpen"));
    // The row is used again at each redraw, so the last result is cleared before the early returns
    // below, which leave it empty.
    row.fresh->setString("");
    row.arrow->setVisible(false);
    // A closed row tells what opening it takes, but only if the colour of the piece allows it at
    // all.
    if (!isOpen)
        return show(row.present, {color >= equipment::Yellow ? text(kClosed[index]) : "",
                                  SFFontManager::shared()->getFontColor("yellow_2")});

    const RefineAtt att = item.getAllRefineAtts()[index];
    const ModelHero& hero = gameWorld()->getModelGeneral()->getActiveHero(hero_); // he wears it
    // Applied to the present and the new attribute alike: one that does nothing for this hero gets
    // a remark and another colour.
    const auto mark = [&](RefineLine line, int attribute) {
        if (!isOfUse(hero, attribute))
            line = {line.text + text("Show_wash_View_NoUse"),
                    SFFontManager::shared()->getFontColor("color4")};
        return line;
    };
    show(row.present, mark(RefineConstant::getLine(color, att.attribute, att.value), att.attribute));
    // No new attribute is waiting for a decision, so the right side stays empty.
    if (att.newAttribute == -1) return;
    RefineLine fresh = RefineConstant::getLine(color, att.newAttribute, att.newValue);
    // The highest possible value is told only where the attribute is of use to him. Whether it
    // needs a percent sign is read off the end of the finished line.
    if (isOfUse(hero, att.newAttribute))
        fresh.text += text("Show_wash_View_Most", RefineConstant::getRefineMax(color, att.newAttribute),
                           fresh.text.ends_with('%') ? "%" : "");
    show(row.fresh, mark(fresh, att.newAttribute));
    // Values can be compared only within one attribute. From 40 to 55 the arrow points up, from 40
    // to 30 down; with another attribute, or the same value, there is none.
    row.arrow->setVisible(att.newAttribute == att.attribute && att.newValue != att.value);
    row.arrow->setPicture(att.newValue > att.value ? "arrow_up_news.png" : "arrow_down_news.png");
}

// --- refining

// One attribute at least has to stay free.
void Show_Wash_View::checkBoxControl(SFCheckBox* box) {
    constexpr const char* kFull[kMost] = {"Show_wash_View_Lock0", "Show_wash_View_Lock1",
                                          "Show_wash_View_Lock2"};
    const ModelEquipmentData* item = getEuqipNewDate();
    if (!item) return closeCCWinForm();
    // The box just ticked is already counted. With three attributes open, two locks pass and the
    // third is taken back; with one open, even the first is.
    const auto locks = std::ranges::count_if(rows_, [](const Row& row) { return row.lock->getIsSelected(); });
    if (locks < item->getRefineAttNum()) return;
    box->setIsSelected(false);
    // The clamp keeps the index within the table even if no attribute is open: 0 is treated like 1
    // and picks the first text.
    FlyWordView::showFlyWord(kFull[std::clamp(item->getRefineAttNum(), 1, int(kMost)) - 1]);
}

void Show_Wash_View::clickLink(int row) {
    const ModelEquipmentData* item = getEuqipNewDate();
    if (!item) return closeCCWinForm();
    // A row at or beyond the number of open attributes is a closed one, so the click asks for an
    // opening instead of a lock.
    if (row >= item->getRefineAttNum()) return getCheckBoxOnclick(*item);
    SFCheckBox* lock = rows_[row].lock;
    lock->setIsSelected(!lock->getIsSelected());
    // The box was changed by code here, so the rule about the free attribute is applied by hand,
    // on the box that must give way if it is broken.
    checkBoxControl(lock);
}

void Show_Wash_View::clickWasButton() {
    if (!getEuqipNewDate()) return closeCCWinForm();
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    if (mode_->getSelectedIndex() == Normal) {
        // The purse is checked before sending, so that a refusal appears at once and no request
        // goes out.
        if (!equipment::canRefineFor(RefineConstant::getRefineSilverFormEquipmentId(item_),
                                     player->getSilver()))
            return FlyWordView::showFlyWord("Common_SilverNotEnough");
        return SFGameSimulator::shared()->sendActionRequest(messages.refine, item_, int(Normal));
    }
    if (player->getGold() < RefineConstant::getRefineGlodFormEquipmentId(item_)) return refuseForGold();
    Json::Value locks;
    // One entry for each row, in the order of the attributes, so that the place in the list tells
    // which one is locked. Refining for silver sends no locks.
    for (const Row& row : rows_) locks.append(row.lock->getIsSelected());
    SFGameSimulator::shared()->sendActionRequest(messages.refine, item_, int(Direct), locks);
}

void Show_Wash_View::decide(bool takesNew) {
    // The question put by sendOpen may still be on the screen; it goes first, even if the view
    // then closes.
    if (decision_) decision_->removeFromParent();
    if (!getEuqipNewDate()) return closeCCWinForm();
    SFGameSimulator::shared()->sendActionRequest(messages.decideRefining, item_, takesNew);
}

// --- one attribute more

void Show_Wash_View::getCheckBoxOnclick(const ModelEquipmentData& item) {
    constexpr const char* kRefusals[kMost] = {"", "Show_wash_View_OpenVip2", "Show_wash_View_OpenVip7"};
    if (item.getEquipmentRawData().getColor() < equipment::Yellow)
        return FlyWordView::showFlyWord("Show_wash_View_LackColor");
    // The number of open attributes is also the index of the next one: with one open, entry 1
    // gives the level needed and the refusal. The limit keeps it inside the tables when all are
    // open.
    const size_t next = std::min(size_t(item.getRefineAttNum()), kMost - 1);
    if (gameWorld()->getModelPlayerInfo()->getVipLevel() < equipment::kAttributeVipLevels[next])
        return FlyWordView::showFlyWord(kRefusals[next]);

    const int price = RefineConstant::getOpenGoldFromEquipmentId(item_);
    DialogueView* question = DialogueView::create();
    question->addMessage(text("WashView_ComfirmAddAttribute", price));
    // The price named in the question travels with the answer, so that sendOpen can hold it
    // against the price of that moment.
    question->setAnswer(this, &Show_Wash_View::sendOpen, price);
    question->addButtonClose();
    question->addButtonCancel();
    question->addButtonConfirm({}, "WashView_Opening");
    addChild(question, 10);
}

void Show_Wash_View::sendOpen(int price) {
    // Time has passed since the question was put, so the piece, the price and the gold are all
    // checked once more.
    const ModelEquipmentData* item = getEuqipNewDate();
    if (!item) return closeCCWinForm();
    if (!isStill(price, RefineConstant::getOpenGoldFromEquipmentId(item_))) return;
    if (gameWorld()->getModelPlayerInfo()->getGold() < price) return refuseForGold();
    // An opening is requested here only when no refining result is pending. Otherwise the player
    // is first asked what to do with that result.
    if (!item->hasAttForChange())
        return SFGameSimulator::shared()->sendActionRequest(messages.openAttribute, item_);

    decision_ = DialogueView::create();
    decision_->addMessage("WashView_ComfirmReplaceOrKeep");
    decision_->addButtonClose();
    decision_->addButtonConfirm({this, &Show_Wash_View::clickKeepButton}, "WashView_Keep");
    // The cancel button means replacing here, so it is not a way out of the question; the close
    // button is there for that.
    decision_->addButtonCancel({this, &Show_Wash_View::sendReplaceRequest}, "WashView_Replace");
    addChild(decision_, 10);
}

void Show_Wash_View::receiveOpenResponse(SFActionEvent* event) {
    if (event->getAnswer(messages.openAttribute) == answers::OpenAttribute::NoGold) return refuseForGold();
    // The locks are cleared before the mode changes, so the redraw that follows already finds
    // every row unlocked.
    for (const Row& row : rows_) row.lock->setIsSelected(false);
    mode_->setSelected(Normal); // shows the new attribute as well
}
