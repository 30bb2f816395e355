// What lies in the store house, or in the shop, and would do a hero more good than what he wears.
#pragma once

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelHero.h"

bool isOfUse(const ModelHero& hero, int attribute); // scholars have none for a sword

// So much more than he has by what he wears now, or less: of everything; of what the piece is for, attack or
// troops; and all of it together, by what decides his battles.
ModelEquipmentData::Attributes getChangeFor(const ModelHero& hero, const ModelEquipmentData& piece);
int getGainFor(const ModelHero& hero, const ModelEquipmentData& piece);
double getWorthFor(const ModelHero& hero, const ModelEquipmentData& piece);
double getWorthOfWorn(const ModelHero& hero); // to him
double getWorthOfNextLevel(const ModelHero& wearer, const ModelEquipmentData& piece, int level);
bool isBetterFor(const ModelHero& hero, const ModelEquipmentData& piece); // and he may wear it
bool hasBetterGear(const ModelHero& hero);
int findDressed(int hero = 0); // he, or if he wears nothing the first one who does; he again if nobody does

// What somebody puts on next, until all heroes are dressed as well as can be: the best pieces go to those who
// fight.
struct GearMove {
    int hero = 0, piece = -1;
    int from = 0;     // who hands it over; 0: it lies in the store house
    int instead = -1; // what he wears then, if there is anything
    explicit operator bool() const { return piece >= 0; }
    bool operator==(const GearMove&) const = default;
};
GearMove findGearMove(int onlyHero = 0); // from the store house, for him alone or for all
GearMove findGearMoveFor(int first);     // for him, if he is given and can be dressed better; else for all
GearMove findGearExchange();             // from whoever sits at home, for one who fights
// Who fights and would do far better in what lies idle: in the store house, or on heroes at home.
const ModelHero* findIllDressed();

int findWearer(int row);  // the first hero for whom a new piece of this kind would be better, or -1
int findNearest(int row); // whom it suits best, even if he wears a better one; or -1
// For somebody to whom nothing as good in the store house falls: now, or once he is old enough.
bool isWorthBuying(int row);
bool isWorthAwaiting(int row);
