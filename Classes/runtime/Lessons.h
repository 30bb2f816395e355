// What starts the lessons of the tutorial: screens raise these events by hooks::GuideMgr::triggerGuideEvent,
// also where no lesson waits for them at present. Which one comes then stands in
// tools/tables/make_tutorial.py, which takes the numbers from here.
#pragma once

namespace lesson {

enum Event {
    // Screens that are there.
    CampaignShown = 1,
    CastleShown = 4,
    FarmsShown = 30003,
    WorldShown = 30001,

    // Windows that open.
    ArmyOpened = 2,
    ArenaOpened = 17,
    MerchantsOpened = 29,
    HallOpened = 10000,
    ArmouryOpened = 10001,
    FolkHousesOpened = 10002,
    CountingHouseOpened = 10003,
    AcademyOpened = 10004,
    TreasuryOpened = 10005,
    GranaryOpened = 10007,
    LevyOpened = 20000,
    ShopOpened = 20001,
    TrainingOpened = 20002,
    GearOpened = 20004,
    FoodMarketOpened = 20005,
    EducationOpened = 20007,
    FormationOpened = 20008,
    MerchantsOffered = 20010,
    OfficesOffered = 20011,
    WorkshopPanelOpened = 20014,
    WorkshopOpened = 20015,
    SmithsOpened = 20016,
    LegionsListed = 80,
    MayInherit = 33,
    MayMove = 18,
    SecondVillageOpened = 30002,
    FirstRealFoe = 30000,

    // What he has done, or seen to the end.
    BattleBegun = 24,
    BattleWon = 3,
    FourBandsBeaten = 1000,
    FirstMapBegun = 23,
    MapRewarded = 64,
    FirstStoryTold = 40,
    SecondStoryTold = 41,
    ThirdStoryTold = 42,
    RiderWatched = 61,
    RiderMet = 62,
    PhysicianMet = 63,
    KingdomChosen = 15,
    AcademyGrown = 14,
    Recruited = 6,
    Placed = 74000,
    FormationLeft = 75000,
    Trained = 20003,
    ArmourPutOn = 71000,
    Mounted = 77000,
    ArenaLeft = 72000,
    Moved = 76000,
    Invested = 19,
    MineGranted = 20017,

    // Gifts of lessons that he has opened.
    Gift27 = 78000,
    Gift64 = 78100,
    Gift104 = 78200,
    Gift102 = 78300,
    Gift210 = 78400,
};

} // namespace lesson
