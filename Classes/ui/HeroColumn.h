// The player's heroes one below the other, at the left edge of the screens that do something with one of
// them (HeroScreen.h). Whoever is chosen on one of these screens is so on all that are open.
//
//     heroes_ = add(this, HeroColumn::create({this, &EducateHeroView::updateEducate}), HeroColumn::kPlace);
//     ...
//     heroes_->update();                     // when the screen enters, and when the roster has changed
//     const int hero = heroes_->getHero();   // his row's id, 0 for nobody
#pragma once

#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/TouchableCellBase.h"

// A row with a portrait, a name and a level, and a flag for whoever stands in the formation in use. The owner
// says whose.
class EnahceHeroCell : public TouchableCellBase {
public:
    static EnahceHeroCell* enahceHeroCell(const SFGrideTableView* grid, int index) {
        return engine::make<EnahceHeroCell>(grid, index);
    }
    bool init(const SFGrideTableView* grid, int index);

    void setName(const std::string& name) { name_->setString(name); }
    void setLevel(int level);
    void setFighting(bool isFighting) { flag_->setVisible(isFighting); }
    void makeRoom(bool isNeeded); // for a word below the name: the level stands on the portrait then
    void setImageNew(const std::string& file) { picture_->setFrame(engine::frames().get(file)); }

protected:
    bool init(const SFGrideTableView* grid, int index, const char* ground, const char* nameColour);

private:
    engine::Ref<engine::Sprite> picture_, flag_;
    engine::Ref<engine::Label> name_, level_;
};

class HeroColumn : public SFGrideTableView {
public:
    static constexpr ui::Place kPlace{.at = {30, 560}, .anchor = UpLeft};
    static constexpr char kChosen[] = "HERO_CHOSEN"; // a notice, with the column in which he was tapped

    // The function is called whenever another hero has become the chosen one.
    static HeroColumn* create(const engine::Callback& chosen) { return engine::make<HeroColumn>(chosen); }
    bool init(const engine::Callback& chosen);

    // From the roster. Until somebody is tapped the first one is the chosen one. When that one has left it is
    // his neighbour.
    void update();
    void showLevels(); // anew, and who fights
    int getHero() const { return hero_; }
    void beginWith(int heroId) { hero_ = heroId; } // before the first update
    void choose(int heroId);                       // as a tap on him
    // When a screen enters that is only about what heroes wear: whoever wears nothing makes way for another
    // one. On the other screens he stays the chosen one.
    void preferDressed();

protected:
    virtual EnahceHeroCell* makeCell(int index) { return EnahceHeroCell::enahceHeroCell(this, index); }

private:
    void mark();
    void follow(HeroColumn* other);

    int hero_ = 0;
    engine::Callback chosen_;
};
