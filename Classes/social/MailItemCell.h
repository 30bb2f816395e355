// A mail in the list of its page: whether it has been read, whether it tells of a battle, from whom, of when,
// and how it begins.
#pragma once

#include "Classes/models/ModelMailData.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchableCellBase.h"

class MailItemCell : public TouchableCellBase {
public:
    static constexpr Size kSize{380, 98};

    static MailItemCell* mailItemCell(const ModelMail& mail) { return engine::make<MailItemCell>(mail); }
    bool init(const ModelMail& mail); // its index is the mail's id

    void setMailIcoState(bool isRead);
    void setMailItemBg(bool isSelected) { frame_->setVisible(isSelected); }

private:
    engine::Ref<engine::Sprite> icon_;
    engine::Ref<engine::Node> frame_;
};

std::string getMailTime(const ModelMail& mail); // "501 A.D. Summer 08:30:00"
