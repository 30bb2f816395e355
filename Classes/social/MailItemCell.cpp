/*
 * Draws one mail as a row: icon, sender, time and the beginning of its text, over a frame that
 * shows when it is chosen. The texts are set once in init(); later only the icon and the frame
 * change.
 */
#include "Classes/social/MailItemCell.h"

#include "Classes/models/MailStore.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"

using namespace engine;
using namespace ui;

namespace {

std::string beginningOf(std::string_view content) {
    constexpr int kBytes = 25;
    // Only the first line counts, and without a line break find_first_of() gives npos, which takes
    // it all. "Hello\nthere" becomes "Hello...", since the dots are added even to short texts.
    const std::string_view line = content.substr(0, content.find_first_of("\r\n"));
    return std::string(line.substr(0, size_t(TarroShare::segmentation(line, kBytes)))) + "...";
}

} // namespace

std::string getMailTime(const ModelMail& mail) {
    const int64_t time = mail.getsendTime();
    return gameWorld()->getModelGameInfo()->getYearNameWithOffset(time) + " " +
           TarroShare::getHourMinuteSecond(time, TarroShare::Seconds);
}

bool MailItemCell::init(const ModelMail& mail) {
    if (!TouchableCellBase::init()) return false;
    // The texts may be 380 - 74 - 12 = 294 wide; longer ones are fitted to that.
    constexpr float kText = 74, kWidest = kSize.width - kText - 12;
    setContentSize(kSize);
    setIndex(mail.get_id());
    icon_ = Sprite::create();
    frame_ = panel("gride_cell_bg_select.png", {kSize.width, kSize.height - 2});
    // A legion's mail bears a fixed title in place of the sender's name.
    const std::string sender =
        mail.gettype() == MailStore::Legion ? text("MailView_JuTuanZhang") : mail.getsenderName();
    add(this, {
                  {rowGround({kSize.width, kSize.height - 4}, 0), {.from = Centre, .anchor = Centre}},
                  {frame_, {.from = Centre, .anchor = Centre}},
                  {icon_, {{38, 50}}},
                  {fitWidth(label(sender, {.colour = "yellow_1"}), kWidest), startingAt(kText, 76)},
                  {fitWidth(label(getMailTime(mail)), kWidest), startingAt(kText, 49)},
                  {fitWidth(label(beginningOf(mail.getcontent())), kWidest), startingAt(kText, 22)},
              });
    if (mail.gettype() == MailStore::Attack || mail.gettype() == MailStore::Defence)
        add(this, picture(mail.gettype() == MailStore::Attack ? "seige_at_icon.png" : "seige_df_icon.png"),
            {{54, 36}})
            ->setScale(0.62f);
    // The icon was created without a picture, and the frame must be hidden at first, so both
    // states are set before the row is used.
    setMailIcoState(mail.getisReaded());
    setMailItemBg(false);
    return true;
}

void MailItemCell::setMailIcoState(bool isRead) {
    icon_->setPicture(isRead ? "read_button.png" : "unclick.png");
}
