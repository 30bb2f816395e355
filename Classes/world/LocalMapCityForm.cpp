/*
 * Shows one lord's castle in a window and offers what the player may do there. init keeps the
 * lord, and showLord builds the page: first the castle, then the facts for a friend or a foe, then
 * the buttons. That order matters, because the foe's facts decide whether a battle lies ahead and
 * initButtons places its buttons by that. Taps send requests or open another window; none of the
 * methods here waits for a reply.
 */
#include "Classes/world/LocalMapCityForm.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/Scenery.h"
#include "Classes/world/Landmarks.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"
#include "rules/RealmRules.h"
#include "rules/WritingRules.h"
#include "rules/battle/Lands.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kQuestion{kWindowWidth * 0.7f, kWindowHeight * 0.7f};
constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};

} // namespace

// The lord is copied before showLord runs, since everything below reads lord_. The window
// therefore goes on showing him as he was when it was opened.
bool LocalMapCityForm::init(const LocalPlayerInfo& lord) {
    if (!SFForm::init(BattlePage::kForm, {})) return false;
    add(getContainer(), Scenery::create("place_war.webp"));
    becomeWindow();
    lord_ = lord;
    setTitle(gameWorld()->getModelWorld()->getCityRaw(lord.getCurrentCityRawId()).getName());
    showLord();
    return true;
}

// The end of a drag leaves the window open, even beside it.
void LocalMapCityForm::ccTouchEnded(Touch* touch) {
    if (!touch->isDragged() && !getContainer()->holds(touch)) closeCCWinForm();
}

// Runs at the start and again when a countdown ends, so it first clears what the last run left.
// Without the reset of ahead_, a page that gets no battle would still be given the buttons of the
// old one.
void LocalMapCityForm::showLord() {
    ahead_ = nullptr;
    if (page_) page_->removeFromParent();
    Sprite* const castle = picture(castlePicture(lord_));
    castle->setScale(1.4f);
    const int own = player()->getKindomId(), his = lord_.getKindomId();
    const ModelCityRaw& city = gameWorld()->getModelWorld()->getCityRaw(lord_.getCurrentCityRawId());
    // Banner and sign hang on the castle and so share its scale of 1.4.
    add(castle, banner(his, lord_.getPlayerId() == player()->getPlayerId()),
        {.at = {-6, 12}, .from = Centre});
    add(castle, label(lord_.getFlag(), {.outline = "Stroke1", .outlineWidth = 1}),
        {.at = {-6, 14}, .from = Centre, .anchor = Centre});
    page_ = add(getContainer(),
                BattlePage::create(lands::roundCity(city.getLand(), lord_.getPlayerId()), castle, this));
    // A negative number means no kingdom. A player without one sees everybody as a friend: own -1
    // and his 2 gives the friendly page, own 1 and his 2 the hostile one. The player's own castle
    // comes here too, as both numbers are equal.
    if (own < 0 || own == his)
        initSelfKindomInfo();
    else
        initEnemyKindomInfo();
    initButtons();
}

Node* LocalMapCityForm::createName() {
    Node* const name = underlined(lord_.getNickName(), {this, &LocalMapCityForm::requestPlayerInfo},
                                  {.size = "size3", .colour = "color_blue1"});
    return line({name, label(text("CityPanelView_Level") + convertToString(lord_.getLevel()))}, 16);
}

void LocalMapCityForm::initSelfKindomInfo() {
    // His greeting takes the place where a foe's page speaks of the battle; a lord who has written
    // none gets the general welcome.
    const std::string& words = lord_.getLeaveWord();
    page_->showFacts({createName()});
    page_->showInstead(
        words.empty() ? text("LocalMapCityForm_WelcomeTip", DataConfig::shared()->getPRO_Name()) : words);
    showWars();
}

// Whom he has attacked, and who has attacked him.
void LocalMapCityForm::showWars() {
    page_->showGain({label("LocalMapCityForm_AttackTimes", kCaption),
                     label(lord_.getAttackTimes(), {.colour = "color4"}),
                     label("LocalMapCityForm_BeattackedTimes", kCaption),
                     label(lord_.getBeAttackedTimes(), {.colour = "color4"})});
}

void LocalMapCityForm::initEnemyKindomInfo() {
    // With 90 seconds left a red countdown runs, and its end calls showLord, which builds the page
    // anew. This time nothing is left, so a plain dash stands there.
    const int left = getSecondsUntil(lord_.getProtectCd());
    Label* const shelter =
        left > 0
            ? CountDownNode::countDownNode(left, {}, {this, &LocalMapCityForm::showLord}) // he may attack
            : label(std::string("-"));
    if (left > 0) shelter->setColor({255, 0, 0});
    // The last line starts empty. showMen fills both of its labels once the battle ahead knows the
    // men; where no battle is asked for, the line stays blank.
    page_->showFacts(
        {createName(),
         line({label("LocalMapCityForm_Hostile", kCaption), label(renownOf(lord_.getEnmity()).word)}, 8),
         line({label("LocalMapCityForm_Protect", kCaption), shelter}, 8),
         line({army_ = label("", kCaption), men_ = label("")}, 8)});
    // Leaves before ahead_ can be set, and initButtons offers no attack on such a lord either.
    if (lord_.getKindomId() < 0) {
        page_->showInstead("LocalMapCityForm_NoKingdom");
        return showWars();
    }
    // Three outcomes: a lord beneath the player's level gets a remark, one with victories of 0 or
    // more gets the battle ahead, and one with a negative count gets neither. In the first and
    // last case ahead_ stays empty, so there is no button for the formation, though the one for
    // the attack remains.
    if (!realm::isWorthy(lord_.getLevel(), player()->getLevel())) {
        page_->showInstead("LocalMapCityForm_TooWeak");
    } else if (lord_.getVictories() >= 0) {
        ahead_ = page_->addBattle({this, &LocalMapCityForm::showMen});
        ahead_->ask(messages.castlesOfCity, lord_.getCurrentCityRawId(), lord_.getLocatePage(),
                    lord_.getPlayerId());
    }
    // Wars and loot are both shown by showGain, so just one of them is chosen. Open to attack with
    // a loot of 300: loot and price. Open with a loot of 0: wars and price. Not open: wars alone,
    // without a price.
    if (!lord_.canBeAttacked() || lord_.getLoot() < 1) showWars();
    if (!lord_.canBeAttacked()) return;
    Node* const silver = pictureOf({Reward::Silver});
    silver->setScale(0.66f * silver->getScale());
    if (lord_.getLoot() > 0)
        page_->showGain({label("LocalMapCityForm_Loot", kCaption), silver,
                         label(text("LocalMapCityForm_Silver", lord_.getLoot()), {.size = "size3"}),
                         label("LocalMapCityForm_LessEachTime", {.size = "size8", .box = {200, 0}})});
    // The price stands first; the line about missing heroes joins it when their count is not zero.
    std::vector<Node*> conditions = {priceOfAttack()};
    if (const int missing = gameWorld()->getModelFormation()->countMissingHeroes())
        conditions.push_back(
            label(text("WarpathArmyView_Missing", missing), {.size = "size8", .box = {310, 0}}));
    page_->showConditions(conditions);
}

// Called back by ahead_, so ahead_ is set here. The caption comes together with the number, lest
// it stand alone while the answer is awaited.
void LocalMapCityForm::showMen() {
    army_->setString(text("ResourceInfoView_Army"));
    men_->setString(text("LocalMapCityForm_Men", ahead_->getMen()));
}

void LocalMapCityForm::initButtons() {
    constexpr ButtonLook kAttack{"button_gongji_n.webp", "button_gongji_t.webp", "button_gongji_d.webp"};
    const auto offer = [this](const char* name, const ButtonLook& look, void (LocalMapCityForm::*deed)(),
                              Point at) {
        SFMenuItemImage* const item = add(page_.get(), button(look, {this, deed}), {at});
        giveName(item, name);
        return item;
    };
    const int own = player()->getKindomId(), his = lord_.getKindomId();
    if (lord_.getPlayerId() == player()->getPlayerId()) {
        offer("banner", {"button_qihao_n.webp", "button_qihao_t.webp"}, &LocalMapCityForm::changeFlag,
              BattlePage::kFirst);
        offer("greeting", {"button_liuyan_n.webp", "button_liuyan_t.webp"},
              &LocalMapCityForm::changeLeaveWord, BattlePage::kSecond);
        offer("enter", {"button_jingru_n.webp", "button_jingru_t.webp"}, &LocalMapCityForm::entercastle,
              BattlePage::kAttack);
        return;
    }
    // The first place belongs to the formation when there is a battle ahead; the letter then moves
    // to the second.
    offer("write", {"button_xinjian_n.webp", "button_xinjian_t.webp"}, &LocalMapCityForm::requestSendMail,
          ahead_ ? BattlePage::kSecond : BattlePage::kFirst);
    if (own < 0 || his < 0 || own == his) return; // a friend
    SFMenuItemImage* const attack =
        offer("attack", kAttack, &LocalMapCityForm::onAttackClicked, BattlePage::kAttack);
    // The button merely looks different when he cannot be attacked. It still sends the request,
    // and the map shows the refusal as a tip.
    setLook(attack, kAttack, lord_.canBeAttacked()); // a tap tells why not
    if (!ahead_) return;
    ahead_->beginBy(attack);
    offer("formation", {"button_buzheng_n.webp", "button_buzheng_t.webp"}, &LocalMapCityForm::openFormation,
          BattlePage::kFirst);
}

// --- what the player does

void LocalMapCityForm::entercastle() {
    ActiveOption::openCastleView();
}

// The window goes at once, whatever the answer. The map has remembered whom it was opened for, so
// it can ask about gaps and send the attack again without this form. The id is read before the
// removal, which may end the form's life.
void LocalMapCityForm::onAttackClicked() {
    SFGameSimulator::shared()->sendActionRequest(messages.attackCastle, lord_.getPlayerId(),
                                                 true); // he wants to be asked first
    removeFromParent();
}

void LocalMapCityForm::requestSendMail() {
    // A refusal leaves the window open; otherwise it makes way for the letter.
    if (!writing::mayWriteLetters(player()->getLevel()))
        return FlyWordView::showFlyWord("MailView_SendLetterLimit");
    hooks::MailViewTab::initMailLayer(lord_.getNickName());
    removeFromParent();
}

void LocalMapCityForm::requestPlayerInfo() {
    profile_.open(lord_.getNickName());
}

// One question serves banner and greeting; they differ in words, in the longest input and in what
// the OK button calls. It is a child of the castle's window and disappears with it.
void LocalMapCityForm::showChangeForm(Change change) {
    struct Words {
        const char *title, *caption, *prompt;
        int length;
    };
    const Words words = change == Flag ? Words{"LocalMapCityForm_ModBanner", "LocalMapCityForm_Banner",
                                               "LocalMapCityForm_BannerOneLetter", 1}
                                       : Words{"LocalMapCityForm_ModMsg", "LocalMapCityForm_MsgTitle",
                                               "LocalMapCityForm_MsgContent", writing::kLongestGreeting};
    SFForm* const form = SFForm::formWithWidthAndHeight(kQuestion.width, kQuestion.height);
    form->setTitle(words.title);
    form->showMarkLayer(false);
    form->becomeWindow();
    add(form->getContainer(), label(words.caption, kCaption), startingAt(126, 340));
    EditBox* const box =
        add(form->getContainer(), field({420, 160}, {.ground = "bg1.webp", .maxLength = words.length}),
            {.at = {336, 236}});
    box->setPlaceholder(text(words.prompt));
    add(form->getContainer(),
        button(kRedButton, "LocalMapCityForm_Btn_OK",
               {this, change == Flag ? &LocalMapCityForm::requestChangeFlag
                                     : &LocalMapCityForm::requestChangeLeaveWord}),
        {.at = {226, 90}});
    // Cancel is bound to the question itself, while OK is bound to the castle's window. OK does
    // not close anything, so after a refused input the player can correct it.
    add(form->getContainer(),
        button(kRedButton, "LocalMapCityForm_Btn_Cancel",
               {static_cast<CCWinForm*>(form), &CCWinForm::closeCCWinForm}),
        {.at = {446, 90}});
    // Both are weak, as the question may be closed on its own; hence the requests test field_
    // before they read it.
    change_ = form;
    field_ = box;
    addChild(form, 30);
}

// The input is cleaned before its sign is taken. If nothing usable remains, nothing is sent and
// the question stays.
void LocalMapCityForm::requestChangeFlag() {
    const std::string flag =
        TarroShare::getChineseFirstName(naming::clean(field_ ? field_->getString() : ""));
    if (flag.empty()) return FlyWordView::showFlyWord("LocalMapCityForm_BannerNull"); // nothing, or a sign
    SFGameSimulator::shared()->sendActionRequest(messages.changeBanner, flag);
}

// An empty greeting is let through, unlike an empty banner: initSelfKindomInfo has the welcome to
// show in its stead.
void LocalMapCityForm::requestChangeLeaveWord() {
    const std::string words = field_ ? field_->getString() : "";
    if (words.size() > writing::kLongestGreeting)
        return FlyWordView::showFlyWord("LocalMapCityForm_MsgCanntMoreThan40");
    SFGameSimulator::shared()->sendActionRequest(messages.changeGreeting, words);
}
