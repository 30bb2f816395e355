// Dresses heroes, one piece after the other. At the end the player reads once who wears what now.
//
//     dresser_ = GearDresser::create({this, &WarpathStrongView::hearOfGear}); // if that has changed anything
//     dresser_->dress(hero);
#pragma once

#include "Classes/models/BetterGear.h"
#include "Classes/ui/Routine.h"

class GearDresser : public engine::Node {
public:
    static GearDresser* create(const engine::Callback& dressed = {}) {
        return engine::make<GearDresser>(dressed);
    }
    bool init(const engine::Callback& dressed);

    // From the store house. While he is busy, nothing else begins.
    void dress(int hero);
    // The same with what the market sells. He wears each piece before the next one is bought, so one free
    // place in the store house is enough for all of them.
    void buyFor(int hero, const std::vector<int>& goods);
    // This one first, if he is given, and then all others: nobody loses anything by it. False when nobody can
    // be dressed better.
    bool dressAll(int first = 0);
    // Asks the player whether those who sit at home hand over theirs to those who fight. False when that
    // would help none of them.
    bool offerExchange();
    static std::string tellWhoLacks(); // who needs it before his next battle; "" for nobody
    void stop() { routine_->stop(); }
    bool isBusy() const { return routine_->isBusy(); }

private:
    using Find = std::function<GearMove()>; // the next one; nothing at the end
    void begin(const Find& find, const std::vector<int>& goods = {});
    void exchange();
    int moveNext(const Find& find);
    void end();
    std::string tellChanges() const;

    engine::Ref<Routine> routine_;
    std::vector<GearMove> moves_; // so far; none is made twice
    engine::Callback dressed_;
};
