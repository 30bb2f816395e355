/*
 * Weighs the order of now against the best one known and keeps the better one for getBetter. The
 * search starts from what is known of the present formation, or from an empty order if nothing is.
 */
#include "Classes/heroes/TriedOrders.h"

#include <algorithm>

namespace {

// Another formation has to be clearly better.
KnownOrder findBest(const std::vector<KnownOrder>& orders, int formation) {
    const auto here = std::ranges::find(orders, formation, &KnownOrder::formation);
    KnownOrder best = here == orders.end() ? KnownOrder() : *here;
    for (const KnownOrder& order : orders) {
        if (order.formation != formation && order.prospect.isSeenAbove(best.prospect)) best = order;
    }
    return best;
}

} // namespace

bool TriedOrders::judge(const KnownOrder& now, const std::vector<KnownOrder>& orders) {
    const KnownOrder best = findBest(orders, now.formation);
    const bool isBetter = best.prospect.isBetterThan(now.prospect) &&
                          (best.formation == now.formation || best.prospect.isSeenAbove(now.prospect));
    judged_ = now;
    better_.reset();
    // An order with the same places isn't offered, since there would be nothing to move.
    if (isBetter && best.places != now.places) better_ = best;
    return now.prospect.isSeenAbove(best.prospect);
}
