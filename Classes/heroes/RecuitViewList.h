// The tavern, the first tab of the army's window: the heroes of one kind at a time, first those who serve the
// player, then those whom he dismissed, then those whom he may recruit. Each has a button to recruit or
// dismiss him, with his price below it, and his portrait opens his card.
#pragma once

#include "Classes/heroes/Recruiter.h"
#include "Classes/heroes/showHeroView.h"
#include "Classes/models/HeroCard.h"
#include "Classes/ui/SFGrideTableView.h"

#include <span>

class RecuitViewList;

// A row of up to four heroes.
class RecuitViewCell : public engine::Node {
public:
    static constexpr size_t kHeroes = 4;
    static constexpr engine::Size kSize{700, 262};

    using Heroes = std::span<const ModelHeroRaw* const>;
    static RecuitViewCell* recuitViewCell(Heroes heroes, RecuitViewList* list) {
        return engine::make<RecuitViewCell>(heroes, list);
    }
    bool init(Heroes heroes, RecuitViewList* list);

private:
    engine::Node* createCard(const ModelHeroRaw& hero, RecuitViewList* list);
};

class RecuitViewList : public engine::Layer {
public:
    static RecuitViewList* create() { return engine::make<RecuitViewList>(); }
    bool init() override;
    void onEnter() override;

    void clickButton(int hero); // which recruits or dismisses him
    void clickImgaeView(int hero);
    int getNewcomer() const { return newcomer_; } // 0 for nobody

private:
    void selectIcon(HeroKind kind);
    // False when they have shown nobody.
    bool greet();      // who has come since the player was here last: he is marked, and his kind is shown
    bool lookAround(); // for a kind of whom somebody waits, until the player has chosen one
    std::vector<const ModelHeroRaw*> getHeroItemDataList(HeroKind kind) const;
    void updateScollRightToolInfo();

    void menuItemCallBack(HeroKind kind);
    void updateHeroModel();
    void receiveEnlistResponse(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event); // the tutorial chooses a kind

    HeroKind kind_ = HeroKind::Skill;
    bool isChosen_ = false; // by the player, or the tutorial
    int newcomer_ = 0;
    struct Tab {
        HeroKind kind;
        engine::Ref<SFMenuItemImage> button;
        engine::Ref<engine::Sprite> arrow;
    };
    std::vector<Tab> tabs_; // by kind
    engine::Ref<SFGrideTableView> heroes_;
    engine::Ref<engine::Label> count_, nobody_;
    engine::Weak<showHeroView> card_;
    engine::Ref<Recruiter> recruiter_;
    ViewNotify notify_;
};
