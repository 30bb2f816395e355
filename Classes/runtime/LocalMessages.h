// The messages that never leave the client: what screens of different folders tell each other. They come in a
// later tick, by the same road as the server's.
//
//     SFGameSimulator::sendLocal(LocalMessage::ShowMap, map);
//     notify_.addObserver(LocalMessage::ShowMap, this, &WarpathView::arrive);
#pragma once

struct LocalMessage {
    enum Id {
        // the city
        OpenLevyHall = -966,     // building: its panel, with the levy's button from level 12 on
        OpenBuilding = -965,     // building
        BuildingRaised = -929,   // building: the map celebrates
        ClosePanel = -973,       // an open building's panel makes way
        ShowTownLife = -970,     // people, animals and weather
        HideTownLife = -969,     //
        ShowFires = -931,        // the tutorial's
        RemoveFires = -930,      //
        ShowLottery = -951,      // its button
        ShowVipBag = -971,       // 1: a bag waits, else none
        GiftsChanged = -952,     // in the strip of gifts
        CountMail = -925,        // the mail window has closed, or mail has come
        ShowNotice = -967,       //
        ClockKnown = -940,       // for the first time
        ClockChanged = -932,     //
        EventsChange = -942,     // the war's, by the hour
        ShowWarEvent = -968,     // number: its card among them
        RefreshFunctions = -957, // the function bar's
        AskForQuests = -941,     // their states

        // what somebody lacks
        OfferGold = -928,    // after a word about it
        OpenGoldShop = -927, // at once
        OfferOrders = -926,

        // the chat
        CloseChat = -984,
        ChatChanged = -919,    // by something that no server has sent
        RecordingEnded = -920, // of a voice message
        VoiceArrived = -922,   // label, sender, its number among those that are kept, channel

        // links and the sales channel
        PaymentCredited = -924,
        PurchaseEnded = -917, // in whatever way, or nobody says how
        OpenLink = -961,      // address
        OpenActivity = -923,  // address
        OpenCommunity = -956, // address
        PageNotOpened = -960, // address
        Shared = -918,
        ChannelLogin = -915, // account, kind; its text is kept out of the log

        // battles and the campaign
        BattleLost = -997,  // its result is shown
        BattleDrawn = -995, // the same, and nobody has won
        AdviceFound = -996, // for it: a Counsel, and the kind of battle (AdviceFor)
        BattleLeft = -1000,
        AdviseAfterBattle = -998,
        RewardAfterBattle = -948, // for a finished map
        TalkEnded = -944,         // the words before a battle
        ShowMap = -939,           // map
        TurnToMap = -950,         // map, whether peace is told first: the campaign shows it, if it is open
        ShowArmy = -938,          // army, on whatever map, whether to attack it at once: its window
        CloseHistory = -935,      // the window of a map's story
        HistoryClosed = -934,
        ShowThrone = -936, // pages of the king's competition
        ShowCourt = -937,
        OpenMineResults = -953,
        TurnToFields = -943, // 0: the farms; 1: the silver mines. Where the others are open
        HideWayBack = -947,  // 1: a window lies over the map; 0: it has closed
        InvestAtHome = -946, // the world's map offers what the city takes where he lives
        ShowCapital = -955,  // it marks the one of his kingdom

        // heroes and gear
        SelectArmyTab = -958, // tab
        CloseTabs = -962,     // the window of gear, of the market, of events
        Refined = -945,
        WearTheBest = -949, // the chosen hero, of what lies in the store house

        Tutor = -954, // an order of TutorOrder, with its arguments
    };
};

// What the tutorial has a screen do, as a tap would, and where it asks for a place to point at.
struct TutorOrder {
    enum {
        ShowTroop = 1, // of a battle
        AttackArmy = 2,
        OpenSeventhArmy = 3,
        LeaveBattle = 4,
        Strengthen = 5,
        OpenLevy = 6,
        StartTraining = 7,
        Drill = 8,
        ShowHero = 11, // in the formation
        DrawSalary = 13,
        RiseInOffice = 14,
        Migrate = 15,
        InvestInCapital = 16,
        ChooseTraining = 18,
        Educate = 19,
        Employ = 20,
        ClaimTarget = 23,
        ShowScience = 24,  // and 25, 26: its tabs
        ShowRecruits = 29, // to 32: their kinds
        OpenCapital = 33,
        OpenNextArmy = 34, // of the first map
        ChooseFirstHero = 35,
        ChooseSecondHero = 36,
        BuyTrainingPlace = 37,
        WhereIs = 38,       // a building, an army of the first map, the capital
        ItIsThere = 39,     // x, y
        RaiseScience = 40,  // 0 or 1
        WhereIsButton = 41, // tag, of the function bar
    };
};
