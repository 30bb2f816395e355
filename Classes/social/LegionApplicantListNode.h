// Who wants to join the player's legion. Its leaders accept them or refuse.
#pragma once

#include "Classes/social/LegionPage.h"
#include "rules/Messages.h"

// A row holds its own copy of the applicant, so its text does not depend on the model's list
// staying as it was. The reference from getApplicant points into the row and is good only as long
// as the row lives.
class LegionApplicantListCell : public LegionRow {
public:
    static LegionApplicantListCell* legionApplicantCell(const LegionApplicantInfo& applicant,
                                                        SFGrideTableView* list, int row) {
        return engine::make<LegionApplicantListCell>(applicant, list, row);
    }
    bool init(const LegionApplicantInfo& applicant, SFGrideTableView* list, int row);
    const LegionApplicantInfo& getApplicant() const { return applicant_; }

private:
    std::vector<Column> getColumns() override;

    LegionApplicantInfo applicant_;
};

class LegionApplicantListNode : public LegionPage {
public:
    static LegionApplicantListNode* node() { return engine::make<LegionApplicantListNode>(); }
    LegionApplicantListNode();
    bool init() override;

private:
    std::vector<LegionRow*> createRows() override;
    void showChosen() override;
    void updateButtons();
    void agree();
    void reject();

    engine::Ref<SFLabel> words_; // his own, to the legion
    // One order for each answer, so each has its own message; both get load as their callback,
    // because an answered applicant changes the list.
    LegionOrder acceptance_{messages.acceptApplicant, {this, &LegionApplicantListNode::load}},
        refusal_{messages.refuseApplicant, {this, &LegionApplicantListNode::load}};
};
