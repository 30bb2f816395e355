// What floats over the screen for a moment, where it hides nothing: toasts, and what was gained or lost.
//
//     FlyWordView::showFlyWord("Common_GoldNotEnough");
//     FlyWordView::showFlyWord(event);                    // what the reply says
//     FlyWordView::playScoreAnimation({{Reward::Food, -cost}, {Reward::Soldiers, count}});
#pragma once

#include "Classes/ui/Layout.h"
#include "Classes/ui/Reward.h"

class SFActionEvent;

class FlyWordView {
public:
    // In the bar of his window, below a small one, or else near the middle of the screen, beside what it
    // names. The longer the text, the longer it stays, and the next one takes its place. The same words again
    // only nod: nobody can keep them there by tapping on.
    static void showFlyWord(const ui::Text& words);
    static void takeBack(); // something else tells him what has come since
    static void turnPage(); // the player reads something else: they go, unless they have just come

    // What has happened to him, and nobody tells again: above such words, which don't take its place.
    static void showNews(const ui::Text& words);

    // The text that TipMgr has for a reply, and for some of them the offer to buy what is missing.
    static void showFlyWord(SFActionEvent* event);

    // Pictures with their amounts, side by side; they pop up and float away.
    static void playScoreAnimation(const std::vector<Reward>& rewards, Point at = adapterGetScreenCenter());

    // Amounts in words, one after the other.
    static void playStringAnimation(const std::vector<Reward>& rewards, Point at = adapterGetScreenCenter());
};
