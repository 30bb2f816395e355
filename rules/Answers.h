// What the server can answer to a message, by names that both sides know. The numbers go over the wire, and
// other servers speak them, too: they never change, and a new answer takes the next free one.
//
//     ReplyTo<Levy> levy(Player& p) { ... return Levy::NoneLeft; }                  // the server answers
//     if (event->getAnswer(messages.levy) == answers::Levy::NoneLeft) ...           // the game reads it
//
// Which enum belongs to a message stands beside it in rules/Messages.h. What means the same is called the
// same everywhere, whatever its number:
//
//     Illegal    no client of ours asks so, or only by an accident
//     NoRoom     for goods; Full: for one more person
//     NoneLeft   of what he can do so often in a day
//     NotYet     he hasn't earned it; Had: he has it already
//     NotOpen    before he has come further in the campaign
//     Changed    something is no longer as he saw it; Gone: it isn't there any more
//     Complete   there is nothing more to gain
//     Cooling    somebody needs a rest first
#pragma once

namespace answers {

enum class Plain { Illegal = -1, Done }; // to all that have no enum of their own

// --- to several messages
enum class Pay { Illegal = -1, Done, NoGold };
enum class Claim { Illegal = -1, Done, NotYet };
enum class Once { Illegal = -1, Done, Had }; // as he has done it before
enum class Stow { Illegal = -1, Done, NoRoom };
enum class Find { Illegal = -1, Done, Unknown }; // a player by his name

// --- the way in
enum class LogIn { Illegal = -1, Done, WrongAccount, Banned, ThrownOut };
enum class CreateRole { Illegal, Done };        // the second argument of that answer
enum class OperatorsNews { Gagged, LoggedOut }; // what has become of him; that news begins with it
enum class CheckName { Illegal = -1, Done, NameTaken, NameForbidden };

// --- the player
enum class BuyOrder { Illegal = -1, Done, NoneLeft, NoGold, NoRoom };
enum class LessonGift { Illegal = -1, Done, Had, NoRoom };

// --- gear, its merchants and its shop
enum class Strengthen {
    Illegal = -1,
    Done,
    NoSilver,
    BuildingTooLow,
    Changed, // the chance
    Failed,
    Cooling,
    NoGold,
    DoneForGold
};
enum class Weaken { Illegal = -1, Done, NoRoom, IsLowest };
enum class SellGear { Illegal = -1, Done, NoRoom, Gone };
enum class Employ { Illegal = -1, Done, NoSilver, NoRoom, Cooling, Gone };
enum class BuyGear { Illegal = -1, Done, NoGold, NoRoom, Cooling, SoldOut, LevelTooLow };
enum class Refine { Illegal = -1, Done, NoSilver, NoGold };
enum class OpenAttribute { NoGold = -1, Done, Illegal = 2 };

// --- the campaign
enum class AttackArmy {
    Illegal = -1,
    Done,
    NotOpen,
    Cooling,
    NoOrders,
    NoGold,
    NoHeroes,
    NoSoldiers,
    HasGaps
};

// --- heroes
enum class PutOn { Illegal = -1, Done, LevelTooLow, Gone = 3, IsWorn };
enum class RecruitHero { Illegal = -1, Done, NoSilver, Full };
enum class DismissHero { Illegal = -1, Done, NoRoom, IsLast = 3 };
enum class ChooseFormation { Illegal = -1, Done, NotStudied, NoHeroes = 3 };
enum class Educate { Illegal = -1, Done, NoGold, NoMerit, Complete };
enum class RaiseScience { Illegal = -1, Done, NoMerit, BuildingTooLow, Complete };
enum class Train { Illegal = -1, Done, NoGold, NoMerit, Full, Complete };
enum class ChangeTraining { Illegal = -1, Done, NoGold, Complete };
enum class Drill { Illegal = -1, Done, NoMerit, NoGold, Cooling, NotInTraining, Complete };
enum class Rebirth { Illegal = -1, Done, LevelTooLow };
enum class Inherit { Illegal = -1, Done, HasGiven, HasInherited, NoSilver, NoGold, NoGain, IsSameHero };

// --- the world and its castles
enum class MoveCastle { Illegal = -1, Done, NotOpen, Cooling, LevelTooHigh, Full };
enum class Invest { Illegal = -1, Done, NoneLeft, NoSilver, Complete };
enum class JoinKingdom { Illegal = -1, Done, NotOpen, Cooling, LevelTooHigh, Full, TooManyLords, DoneByFate };
enum class RaiseBuilding { Illegal = -1, Done, NoSilver, BuildingTooLow, Cooling, NotOpen = 5 };
enum class AttackCastle {
    Illegal = -1,
    Done,
    Cooling,
    IsNoEnemy,
    NoHeroes,
    HasGaps,
    IsProtected,
    NoOrders,
    IsTooWeak,
    Gone,
    NoSoldiers
};

// --- fields and mines outside the castle
enum class TakeField {
    NoSoldiers = -1002,
    NoOrders = -1001,
    Illegal = -1,
    Done,
    Cooling,
    HasMost,
    HasGaps,
    NoHeroes,
    IsProtected
};
enum class RushField { Illegal = -1, Done, NoGold, TooLate, Gone };
enum class LeaveField { Illegal = -1, Done, Gone = 3 };

// --- soldiers, food and taxes
enum class Conscript { Illegal = -1, Done, NoFood, NoRoom };
enum class ConscriptFreely { Illegal = -1, Done, Cooling, NoneLeft, NoRoom };
enum class TradeFood { Illegal = -1, Done, Changed, NoneLeft, CannotPay, NoRoom };
enum class Levy { Illegal = -1, Done, NoneLeft, Cooling, NoRoom };
enum class ForceLevy { Illegal = -1, Done, NoGold, NoRoom };

// --- the day's quests, offices
enum class AcceptDailyQuest { Illegal = -1, Done, NoneLeft };
enum class RiseInOffice { Illegal = -1, Done, NoPrestige };
enum class DrawSalary { Illegal = -1, Done, Had = 2 };

// --- legions
enum class FoundLegion { Illegal = -1, Done, NoMerit, NameTaken, NameTooLong, NoName, WordsTooLong, NoWords };
enum class ApplyToLegion { Illegal = -1, Done, NoWords, WordsTooLong, Changed, HasApplied };
enum class LeaveLegion { Illegal = -1, Done, Changed, IsLeader };
enum class RiseInLegion { OthersGaveMore = -2, Illegal, Done, GaveTooLittle, Changed = 3 };
enum class Donate { Illegal = -1, Done, NoSilver, NoneLeft, LegionTooLow, Complete, Changed };
enum class AcceptApplicant { Illegal = -1, Done, Full, Changed };
enum class ManageLegion { Illegal = -1, Done, Changed };
enum class DeclareLegion { Illegal = -1, Done, NoWords, WordsTooLong };
enum class RenameLegion { Illegal = -1, Done, NameForbidden };

// --- time
enum class EndCooldown { Illegal = -1, Done, NoGold, IsOver };

// --- raids
enum class FoundTeam {
    Illegal = -1,
    Done,
    NoOrders,
    IsInTeam,
    NoHeroes = 5,
    NoSoldiers,
    NotNow,
    NotOpen,
    NobodyComes
};
enum class JoinTeam {
    IsSentAway = -2,
    Illegal,
    Done,
    NoOrders,
    IsInTeam,
    Full,
    Gone,
    NoHeroes,
    NoSoldiers,
    LevelTooLow,
    OtherKingdom,
    OtherLegion,
    NotOpen,
    TooLate
};
enum class InTeam { Illegal = -1, Done, NotInTeam };
enum class LeadTeam { Illegal = -1, Done, IsNoFounder };
enum class AttackAsTeam { Illegal = -1, Done, TooFew };

// --- the workshop, gifts
enum class Produce { Illegal = -1, Done, Changed, NoRoom = 11, DoneAtBest = 13 };
enum class SellWares { Illegal = -1, Done, Changed, NothingToSell = 11 };
enum class OnlineChest { Illegal = -1, Done, NoneLeft };
enum class RedeemCode { Illegal = -1, Done, UsedUp, Unknown, Had, NoRoom };
enum class ClaimLoginDay { Illegal = -1, Done, Had, NoRoom = 4 };
enum class ClaimRecharge { Illegal = -1, Done, NotYet, Had, NoRoom = 4 };

// --- the arena, the day's deeds
enum class FightInArena { Illegal = -1, Done, Cooling, NoneLeft, RivalMoved, PlayerMoved, NoHeroes };
enum class OpenDayChest { Illegal = -1, Done, NotYet, Had };

// --- sieges
enum class SignUpForSiege {
    Illegal = -1,
    Done,
    NoLegion,
    HasSignedUp = 3,
    StormsOther,
    Full = 7,
    HoldsIt,
    HoldsOther
};
enum class JoinSiege { Illegal = -1, Done, NotNow = 2, Full, IsNewcomer };
enum class LevyCity { Illegal = -1, Done, NotAllowed };

// --- the throne
enum class ChallengePrince { Illegal = -1, Done, Cooling, IsPrince, SeatWasFree, TooLate, NoHeroes, Taken };
enum class BetOnPrince { Illegal = -1, Done, NoSilver = 3 };
enum class Appoint { Illegal = -1, Done, OfficeTaken, Unknown, HasOffice, IsStranger, IsHimself };

// --- the battle of the silver mines
enum class EnterMines { Illegal = -1, Done, NoHeroes, NotNow };
enum class MarchToMine { TooLate = -12, Illegal = -1, Done };

// --- the shop
enum class DrawLottery { Illegal = -1, Done, LevelTooLow = 1000, NoneLeft };
enum class BuyDraws { Illegal = -1, Done, LevelTooLow = 1000, NoGold = 1002, NoneLeft, TooMany };
enum class UseGood { Illegal = -1, Done, NoRoom, OtherWorks = 1011, SameWorks };

// --- the war of the kingdoms
enum class SignUpForWar { Illegal = -1, Done, Full };
enum class Volunteer { Illegal = -1, Done, TooLate };
enum class NameReign { Illegal = -1, Done, IsNoKing, NameForbidden = 3 };
enum class BoostWar { Illegal = -1, Done, HasMost, Failed, NoMerit, NoGold };
enum class ClaimWarReward { Illegal = -1, Done, Had, IsStranger };

} // namespace answers
