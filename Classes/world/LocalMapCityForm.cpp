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
#include "Classes/ui/SFFontManager.h"
#include "Classes/world/Landmarks.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"
#include "rules/RealmRules.h"
#include "rules/WritingRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kForm{kWindowWidth * 0.7f, kWindowHeight * 0.7f};
constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

} // namespace

bool LocalMapCityForm::init(const LocalPlayerInfo& lord) {
    if (!SFForm::init(kForm, {})) return false;
    becomeWindow();
    lord_ = lord;
    setTitle(gameWorld()->getModelWorld()->getCityRaw(lord.getCurrentCityRawId()).getName());
    showLord();
    return true;
}

void LocalMapCityForm::ccTouchEnded(Touch* touch) {
    if (!touch->isDragged() && !getContainer()->holds(touch)) closeCCWinForm();
}

void LocalMapCityForm::showLord() {
    if (page_) page_->removeFromParent();
    page_ = add(getContainer(), Node::create());
    page_->setContentSize(getContainer()->getContentSize());
    chances_ = nullptr;
    const int own = player()->getKindomId(), his = lord_.getKindomId();
    add(page_, picture(castlePicture(lord_)), {.at = {140, 270}})->setScale(1.3f);
    add(page_, banner(his, lord_.getPlayerId() == player()->getPlayerId()), {.at = {124, 300}});
    add(page_, label(lord_.getFlag(), {.outline = "Stroke1", .outlineWidth = 1}), {.at = {122, 303}});

    Node* const name = underlined(lord_.getNickName(), {this, &LocalMapCityForm::requestPlayerInfo},
                                  {.size = "size3", .colour = "color_blue1"});
    add(page_, line({name, label(text("CityPanelView_Level") + convertToString(lord_.getLevel()))}, 20),
        {270, 340});
    if (own < 0 || own == his)
        initSelfKindomInfo();
    else
        initEnemyKindomInfo();
    initButtons();
}

void LocalMapCityForm::initSelfKindomInfo() {
    const std::string& words = lord_.getLeaveWord();
    const auto count = [](const char* caption, int number) {
        return line({label(caption), label(number, {.colour = "color4"})}, 8);
    };
    add(page_,
        column({label(words.empty() ? text("LocalMapCityForm_WelcomeTip", DataConfig::shared()->getPRO_Name())
                                    : words,
                      {.box = {372, 60}}),
                count("LocalMapCityForm_AttackTimes", lord_.getAttackTimes()),
                count("LocalMapCityForm_BeattackedTimes", lord_.getBeAttackedTimes())},
               10),
        {.at = {270, 310}});
}

void LocalMapCityForm::initEnemyKindomInfo() {
    constexpr float kBesideFaces = 116;
    const int left = getSecondsUntil(lord_.getProtectCd());
    Label* const shelter =
        left > 0
            ? CountDownNode::countDownNode(left, {}, {this, &LocalMapCityForm::showLord}) // he may attack
            : label(std::string("-"));
    if (left > 0) shelter->setColor({255, 0, 0});
    std::vector<Node*> lines = {line({label("LocalMapCityForm_Hostile", kCaption),
                                      fitWidth(label(renownOf(lord_.getEnmity()).word), kBesideFaces)},
                                     8),
                                line({label("LocalMapCityForm_Protect", kCaption), shelter}, 8)};
    const int won = lord_.getVictories();
    if (!realm::isWorthy(lord_.getLevel(), player()->getLevel()))
        lines.push_back(label("LocalMapCityForm_TooWeak", {.box = {360, 0}}));
    else if (won >= 0)
        lines.push_back(
            line({label("LocalMapCityForm_Chances", kCaption),
                  chances_ = label(text("LocalMapCityForm_OfTen", won), {.colour = chancesColour(won)})},
                 8));
    if (lord_.canBeAttacked() && lord_.getLoot() > 0)
        lines.push_back(line({label("LocalMapCityForm_Loot", kCaption),
                              label(text("LocalMapCityForm_Silver", lord_.getLoot()))},
                             8));
    add(page_, column(lines, 10), {.at = {270, 306}});
    addFoes();
    if (!lord_.canBeAttacked()) return;
    Label* const less = fitWidth(label("LocalMapCityForm_LessEachTime", {.colour = "color4"}), 230);
    add(page_, line({priceOfAttack(), less}, 12), {60, 146});
    if (const int missing = gameWorld()->getModelFormation()->countMissingHeroes())
        add(page_, label(text("WarpathArmyView_Missing", missing), {.size = "size2"}), startingAt(60, 36));
}

void LocalMapCityForm::addFoes() {
    constexpr float kFace = 42;
    ahead_ = add(page_, BattleAhead::create(Outlook::Line));
    if (!chances_) return; // nobody would attack him
    add(page_, ahead_->createLine(kFace), {.at = {522, 182}});
    men_ = add(page_, label("", {.size = "size8"}), startingAt(522, 340));
    if (Outlook* const outlook = ahead_->getOutlook()) { // says the same as Formation does
        ahead_->onTold({this, &LocalMapCityForm::showChances});
        outlook->setVisible(false);
        ahead_->addChild(outlook);
    }
    add(page_, ahead_->createHelp(this), {.at = {140, 192}});
    ahead_->ask(messages.castlesOfCity, lord_.getCurrentCityRawId(), lord_.getLocatePage(),
                lord_.getPlayerId());
}

void LocalMapCityForm::showChances() {
    const int won = ahead_->getChance();
    chances_->setString(text("FightOutlook_OfTen", won));
    chances_->setColor(SFFontManager::shared()->getFontColor(chancesColour(won)));
    men_->setString(text("LocalMapCityForm_Men", ahead_->getMen()));
}

void LocalMapCityForm::initButtons() {
    using Action = void (LocalMapCityForm::*)();
    struct Deed {
        ButtonLook look;
        Action action;
    };
    const Deed enter{{"button_jingru_n.webp", "button_jingru_t.webp"}, &LocalMapCityForm::entercastle},
        flag{{"button_qihao_n.webp", "button_qihao_t.webp"}, &LocalMapCityForm::changeFlag},
        words{{"button_liuyan_n.webp", "button_liuyan_t.webp"}, &LocalMapCityForm::changeLeaveWord},
        attack{{"button_gongji_n.webp", "button_gongji_t.webp", "button_gongji_d.webp"},
               &LocalMapCityForm::onAttackClicked},
        formation{{"button_buzheng_n.webp", "button_buzheng_t.webp"}, &LocalMapCityForm::openFormation},
        mail{{"button_xinjian_n.webp", "button_xinjian_t.webp"}, &LocalMapCityForm::requestSendMail};

    const int own = player()->getKindomId(), his = lord_.getKindomId();
    const bool isFriend = own < 0 || his < 0 || own == his;
    const std::vector<Deed> deeds = lord_.getPlayerId() == player()->getPlayerId()
                                        ? std::vector{enter, flag, words}
                                    : isFriend ? std::vector{mail}
                                               : std::vector{attack, formation, mail};
    float x = 140;
    for (const Deed& deed : deeds) {
        SFMenuItemImage* const item = add(page_, button(deed.look, {this, deed.action}), {.at = {x, 90}});
        if (deed.action == attack.action) {
            giveName(item, "attack");
            setLook(item, deed.look, lord_.canBeAttacked()); // a tap tells why not
        }
        x += 200;
    }
}

// --- what the player does

void LocalMapCityForm::entercastle() {
    ActiveOption::openCastleView();
}

void LocalMapCityForm::onAttackClicked() {
    SFGameSimulator::shared()->sendActionRequest(messages.attackCastle, lord_.getPlayerId(),
                                                 true); // he wants to be asked first
    removeFromParent();
}

void LocalMapCityForm::requestSendMail() {
    if (!writing::mayWriteLetters(player()->getLevel()))
        return FlyWordView::showFlyWord("MailView_SendLetterLimit");
    hooks::MailViewTab::initMailLayer(lord_.getNickName());
    removeFromParent();
}

void LocalMapCityForm::requestPlayerInfo() {
    profile_.open(lord_.getNickName());
}

void LocalMapCityForm::showChangeForm(Change change) {
    struct Words {
        const char *title, *caption, *prompt;
        int length;
    };
    const Words words = change == Flag ? Words{"LocalMapCityForm_ModBanner", "LocalMapCityForm_Banner",
                                               "LocalMapCityForm_BannerOneLetter", 1}
                                       : Words{"LocalMapCityForm_ModMsg", "LocalMapCityForm_MsgTitle",
                                               "LocalMapCityForm_MsgContent", 66};
    SFForm* const form = SFForm::formWithWidthAndHeight(kForm.width, kForm.height);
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
    add(form->getContainer(),
        button(kRedButton, "LocalMapCityForm_Btn_Cancel",
               {static_cast<CCWinForm*>(form), &CCWinForm::closeCCWinForm}),
        {.at = {446, 90}});
    change_ = form;
    field_ = box;
    addChild(form, 30);
}

void LocalMapCityForm::requestChangeFlag() {
    const std::string flag = naming::clean(field_ ? field_->getString() : "");
    if (flag.empty()) return FlyWordView::showFlyWord("LocalMapCityForm_BannerNull");
    SFGameSimulator::shared()->sendActionRequest(messages.changeBanner,
                                                 TarroShare::getChineseFirstName(flag));
}

void LocalMapCityForm::requestChangeLeaveWord() {
    constexpr size_t kMost = 66; // bytes
    const std::string words = field_ ? field_->getString() : "";
    if (words.size() > kMost) return FlyWordView::showFlyWord("LocalMapCityForm_MsgCanntMoreThan40");
    SFGameSimulator::shared()->sendActionRequest(messages.changeGreeting, words);
}
