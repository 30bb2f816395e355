// What is worth doing while the present target can't be done, the best first: what is free and ready, what
// other lords offer, and what his means are enough for. Military orders come last, but for a host that waits
// for a team.
#pragma once

#include <functional>
#include <string>
#include <vector>

class ModelBuild;
class ModelHero;

struct Worthwhile {
    enum Means { Nothing, Silver, Merit, Orders, Hunger, Idle, Time, Raid, Place, Rise, MEANS_COUNT };
    // That it takes; or it brings food to whoever lacks it, uses what lies idle, is a raid, fills a place of
    // his army, which comes before all battles, or brings him an office or a great hero.
    Means means;
    std::string title, gain; // in two short lines
    std::function<void()> open;
};
std::vector<Worthwhile> findWorthwhile();

int getLevyDue();   // the silver of a levy that he can have at once
bool canDuel();     // in the arena
int countFreeMen(); // whom a free call would bring to the barracks now; 0 for none
// The cheapest science that he can raise at once, of all or only of those that make his heroes stronger; -1
// for none.
int findStudy(bool isForBattle = false);
// How far he is to the next one that makes his heroes stronger, or that his latest gain has been enough for
// it; "" when he could have had it before.
std::string tellNextStudy(int gained);
bool canDrill(const ModelHero& hero); // at once and for its full worth: he has a place, or finds one
bool canLearn(const ModelHero& hero); // by a drill, or by lessons that begin now
bool canStudy(int science);           // its next level, at once
void openStudy(int science);          // where it stands, on whatever tab
bool canDressBetter();                // somebody of his army, from the store
bool canStrengthen();                 // a piece that somebody of his army wears
void askWhatIsWorthwhile();           // the server, for what screens ask for only when they open

// What keeps a building from its next level, whatever that costs.
enum class Limit { None, Hall, Campaign, Highest };
Limit getLimit(const ModelBuild& building);
bool canRise(const ModelBuild& building); // at once: nothing keeps it, and he can pay the builders
