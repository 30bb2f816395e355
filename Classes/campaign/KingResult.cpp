/*
 * Turns the state of a throne contest into the lines a player reads and the button below them.
 * While the contest runs he reads what he may hope for; once it is over, what came of it. Nothing
 * is kept between calls: the state comes in with KingContest, and only words and sums are looked
 * up elsewhere.
 */
#include "Classes/campaign/KingResult.h"

#include "Classes/models/BaseValue.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "rules/ThroneRules.h"

namespace {

using enum throne::Stage;

KingResult resultOfBet(const KingContest& contest, const std::string& prince, const std::string& outcome) {
    return {{text("KingFightView_ObjectQuiz", prince),
             text("KingFightView_YouGuessTheObjectIs", getOdds(contest.odds)), outcome}};
}

} // namespace

std::string getOdds(int option) {
    return text(option == 2 ? "KingFightView_Odds1V4" : "KingFightView_Odds1V2",
                throne::getBet(option).stake);
}

// Being a prince goes before having a bet, so a prince who has also bet reads only of his own
// fate. An empty result means there is nothing to show.
KingResult getKingResult(const KingContest& contest) {
    // Without the test for an empty name, a player whose name is not set would match a prince
    // whose name is not set either.
    const bool isPrince = !contest.me.empty() && (contest.me == contest.left || contest.me == contest.right);
    const bool hasBet = contest.betOn == 1 || contest.betOn == 2;
    // Without a bet this is the left prince, so it means something only together with hasBet.
    const std::string& favourite = contest.betOn == 2 ? contest.right : contest.left;
    KingResult result;

    if (contest.stage != Over) {
        if (isPrince) {
            result.lines[0] = text("KingFightView_CrownedKingAvailAward");
        } else if (hasBet) {
            result = resultOfBet(contest, favourite, text("KingFightView_AwardMustBeElectedKing"));
        } else {
            // Up to the stage of the bets, somebody who has no part in it gets no lines at all.
            if (contest.stage > Bets) {
                result.lines[0] = text("KingFightView_TimePassedContinue");
                result.lines[1] = text("KingFightView_GuessTime");
            }
            return result;
        }
        // The button shows already, but canClaim stays false until the contest is over.
        result.hasButton = true;
        return result;
    }

    // Only on the evening of the contest one also sees what brings nothing any more.
    const bool isToday =
        calendar::throne::kContest.hold(contest.now) || calendar::throne::kCourt.hold(contest.now);
    // As long as neither name is set, both are empty and would pass for a right guess.
    const bool isRight = hasBet && !favourite.empty() && favourite == contest.king;
    if (!isPrince && !hasBet) return result;
    // On later days only an unpaid reward still counts. A beaten prince passes here, for he has
    // one too; a wrong guess does not.
    if (!isToday && (contest.isPaid || (!isPrince && !isRight))) return result;

    if (isPrince) {
        const bool isNew = throne::isYoung(contest.days);
        const BaseValue* silver = BaseValue::shared();
        result.lines[0] =
            contest.me == contest.king
                ? text("KingFightView_SuccessfulCoronationAsKing",
                       isNew ? silver->getnewbie_king_win_reward() : silver->getking_win_reward())
                : text("KingFightView_CampaignTheKingFailed",
                       isNew ? silver->getnewbie_king_lose_reward() : silver->getking_lose_reward());
    } else if (isRight) {
        result = resultOfBet(contest, favourite,
                             text("KingFightView_GuessCorrect", throne::getBet(contest.odds).winnings));
    } else {
        // Leaves before the button is set: a lost bet has nothing to collect.
        return resultOfBet(contest, favourite, text("KingFightView_GuessError"));
    }
    result.hasButton = result.canClaim = true;
    return result;
}
