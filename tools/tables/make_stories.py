"""What is told: the opening story, the history of each campaign map, the talks before and after great battles, and what a
hero says when he joins."""
from make_heroes import HEROES
from tables import lines, table

# Four pictures. The last page ends the story after its only line.
OPENING = """
1 | In this tale the house of Han never fell. After seven hundred years its emperor is small, and his courtiers are great.
1 | Farmers with empty bowls tie on yellow scarves. "The blue sky is dead," they sing, and the provinces burn.
2 | Generals ride out to save the throne. By day they swear to be brothers.
2 | At night they bend over one map, and each of them measures it for himself.
3 | The banners are sewn already: blue for Wei, green for Shu and red for Wu.
3 | None of them can win alone. Each is looking for lords who dare to begin with one small town.
4 | One such town has lost its lord this morning. The gate is open, and nobody else has come.
"""

# One story a campaign map, told when the player first sees it.
HISTORY = """
1  | It began with a healer. Zhang Jiao gave his patients holy water and told them to rise, and half a million did.
1  | Now the court calls on everybody who owns a sword. You own one, and a burned town besides.
2  | The rebels were beaten, but the palace had learned nothing. Dong Zhuo marched in to restore order and kept the emperor.
2  | Eighteen lords swore to free the capital. Between them and the throne lies Hulao Pass, and behind the pass waits Lu Bu.
3  | Dong Zhuo died by the hand of Lu Bu, his own champion. His officers wanted to go home, until one adviser spoke up.
3  | "Alone, any village constable can arrest you," said Jia Xu. "Together, you can take the capital." They did.
4  | South of the great river the governor Liu Yao holds the ferries for a court that no longer answers his letters.
4  | His best man is counting boats. Nobody has told Taishi Ci that he should be leading the army.
5  | Lu Bu had served three lords and buried two of them. Now he is a lord himself and wonders whom he can trust.
5  | He has shut himself up in Xiapi with his lancers, his adviser and too much wine. It has begun to rain.
6  | Yuan Shao has four provinces, a famous name and grain for ten years. His enemies have the will to win.
6  | Both armies dig in at Guandu. Whoever finds the other's granary first will own the north.
7  | Yuan Shao died of grief and left three sons and one hat. The sons have been fighting over it ever since.
7  | The youngest holds Ye behind a river that somebody could dam.
8  | Huang Zu guards the middle of the great river with ships chained from bank to bank.
8  | At night little bells ring on the water. In the morning a ship is missing.
9  | South of the river four governors rule four quiet towns. They pay their taxes to whoever comes last.
9  | One of them employs two officers whom he does not deserve.
10 | Beyond the passes the horses are bigger than the law. The riders of the west have lost a father to the court's hangman.
10 | Ma Chao wears white for him. He will wear it until somebody stops him or pays.
11 | Zhang Lu taxes his people five pecks of rice and heals them with prayer. His valley is the only one without beggars.
11 | It is also the key to the west. Nobody with such a valley is left in peace.
12 | In the south the maps end and the stories begin: rattan that no blade cuts, wells that strike men dumb, kings on elephants.
12 | Meng Huo rules there. He can be beaten. The trick is to make him believe it.
13 | On the way home a one-eyed old man sits by the road with a cup that never empties. "You think that this is over," says Zuo Ci.
13 | He pours. In the wine you see a bridge, a river, and a rider in silver coming towards you.
14 | "Another?" The wizard's cup smells of smoke. A fleet as wide as a province lies at anchor, ship chained to ship.
14 | It is winter, and the wind never blows from the south-east. Tonight it does.
15 | "Eight hundred men once frightened a hundred thousand," says Zuo Ci. "Children still cannot sleep. Would you like to know why?"
15 | You should have said no.
16 | Two men look at each other across a plain for a hundred days. One is dying, the other is waiting for it.
16 | "The longest battle of all," says the wizard, "and nobody drew a sword. I have changed that a little."
17 | The cup is empty. Where the road was, a stair of clouds leads up, and cranes look down as if you were late.
17 | "Now you know all my stories," calls a voice from the top. "Come and end one."
"""

# Talks of the campaign: who speaks, how he looks ("" is as always), and his words. "lord" is the player, who stands on the left, as
# whoever is at his side: "ally ...". The last line of an army is spoken after its defeat, and is understood also by whoever has skipped the others. So the
# master of a map announces himself when the army before him has fallen, to whoever has never listened so far, too.
TALKS = """
1001  | Zhou Cang    | amused | Another little lord with a clean sword! Hand over the rice, and you may keep your shoes.
1001  | lord         | angry  | You burned my town this morning. I have come about the bill.
1001  | Zhou Cang    | amused | I cannot pay for your town, so take me instead. Put me wherever it hurts: I have a big shield.
1003  | ally Zhou Cang | sad    | I know these, my lord. It was I who taught them how to steal hens.
1003  | lord         |        | Then you can teach them how to give them back.
1003  | ally Zhou Cang | amused | Forty hens and a horse, all home again. The horse has laid nothing. I have looked.
1009  | ally Gongsun Zan | angry  | You there, with the banner! My riders are surrounded, and I am in a bad mood. Will you go on watching, or help?
1009  | lord         | angry  | Hold the hill. We are coming through.
1009  | ally Gongsun Zan | amused | I have fought alone for a year, and it is bad for the horses. If you need white riders, you will find us in the tavern.
1019  | Zhang Jiao   | sad    | These few still believe in me. Be gentle with them, they have walked far.
1019  | Zhang Jiao   | angry  | You have sent my last believers home. Then heaven itself must speak to you, and it speaks loudly.
1020  | Zhang Jiao   | angry  | The blue sky is dead. I have seen your star, young lord, and it is a very small one.
1020  | lord         | amused | Small stars are hard to hit. Tell your people to go home, old man.
1020  | Hua Tuo      | sad    | Yellow scarf or none, they all bleed red. I have mended your soldiers. Somebody should travel with you who knows how.
2010  | Hua Xiong    | amused | Four captains came out to me today. I did not even learn their names. What is yours?
2010  | lord         | angry  | You will hear it often enough.
2010  | lord         | amused | Bring the wine, it should still be warm.
2020  | Gao Shun     |        | My men drink water, and they have never stepped back. I tell you so that you can plan your day.
2020  | lord         |        | We had planned to go straight on.
2020  | Gao Shun     | sad    | Broken. So that is what it is like. Give them a moment, they have never practised a retreat.
2028  | Lu Bu        | amused | Somebody at the door? I am at table. My household will see you out.
2028  | Lu Bu        | angry  | You have beaten my cooks, and my wine is cold. Now I have to get up. Nobody has ever enjoyed that.
2029  | Lu Bu        | amused | Is that all of you? Go back and fetch the others.
2029  | lord         | angry  | The others are behind you.
2029  | Lu Bu        |        | A good fight. Remember my face, you will see it again when I have found a better master.
3010  | Xu Huang     | sad    | I swore an oath to these looters. It is a bad one, but it is mine.
3010  | lord         |        | And if somebody beat you out of it?
3010  | Xu Huang     | amused | You have beaten me out of my oath. That counts, I think. The camp is swept, and the key is under the mat.
3018  | Jia Xu       |        | From here I see which of you always stands in front. I only mention it.
3018  | Jia Xu       | amused | Those were there so that I could watch you fight. Thank you. I have seen enough.
3019  | Jia Xu       |        | You have come by the northern road, as I hoped. And you have seen through it, as I feared.
3019  | lord         |        | Why serve such men with such a head?
3019  | Jia Xu       | amused | I served such men because they listen. Perhaps one day somebody better will.
4010  | Zhou Tai     | amused | This one is from a pirate, this one from a tiger. There is room for yours below the left arm.
4010  | lord         |        | I shall try to write neatly.
4010  | Zhou Tai     | amused | Good work, and hardly crooked. I shall tell people that there were twenty of you.
4018  | Taishi Ci    | amused | They are here to count you. I am here because I was bored.
4018  | Taishi Ci    | angry  | Now it is quiet on my hill. Come up, and bring somebody who can shoot.
4019  | Taishi Ci    | angry  | One of us, alone, on this hill. My governor thinks that I am counting boats.
4019  | lord         |        | Then he does not know what he has.
4019  | Taishi Ci    | amused | You took my halberd and I took your helmet. Let us call it the beginning of a friendship.
5010  | Chen Gong    | sad    | My lord has a plan of mine for every gate. He keeps his wine on them.
5010  | lord         |        | Then which gate shall we take?
5010  | Chen Gong    | angry  | I warned my lord of this gate. In writing. Twice.
5015  | Gao Shun     | angry  | You again. My men have practised since.
5015  | lord         | amused | The retreat?
5015  | Gao Shun     | sad    | We had practised everything but the retreat. That was an oversight.
5018  | Lu Bu        | angry  | The river is in my cellar, and you are in my garden. One of you has to leave.
5018  | Lu Bu        | angry  | Nobody left to send? Then I shall come down myself. Mind the water, it is deeper than you.
5019  | Lu Bu        | angry  | The river stops for nobody. Not even for me.
5019  | lord         |        | Come down, wolf. Your own men have sold your halberd.
5019  | Lu Bu        | sad    | Tie me a little looser, will you? No? I thought not.
6010  | Yan Liang    | angry  | First sword of the north. I do not turn round for visitors.
6010  | lord         | amused | Please stay just as you are.
6010  | lord         |        | Somebody might have told him that we were behind him. I suppose that nobody dared.
6018  | Wen Chou     | angry  | My brother in arms lies at Baima, and you are standing on his grass.
6018  | Wen Chou     | angry  | Out of the way, all of you! The next one is mine.
6019  | Wen Chou     | angry  | You killed my brother in arms. I did not come to talk.
6019  | lord         | angry  | Then do not let me keep you.
6019  | lord         |        | Their granaries are burning. One can read by it for miles.
7018  | Zhang He     |        | You will come along the river, since the hill is steep. My men are waiting at the river.
7018  | Zhang He     | amused | You came over the hill. Good. I have drawn a map of that one, too.
7019  | Zhang He     |        | Three brothers give me three orders. So I shall follow the ground instead.
7019  | lord         |        | And what does the ground say?
7019  | Zhang He     | amused | The ground says that you stood on the better side of the river. I have read enough.
8010  | Huang Gai    | amused | My lord is a fool, and tomorrow I shall surrender to you with ten ships. Do not mind the smell of oil.
8010  | lord         |        | Why not now, and without the ships?
8010  | Huang Gai    | angry  | Beaten a day early, and in clean boats! Nobody respects a good trick any more.
8020  | Ling Tong    | angry  | Old enough. Everybody asks, so I say it first.
8020  | lord         |        | I only wanted to ask the way.
8020  | Ling Tong    | sad    | Tell them that I was thirty. It sounds better for both of us.
8028  | Gan Ning     | amused | Do you hear anything? No? Then I am still far away.
8028  | Gan Ning     | amused | And now? That was the small bell.
8029  | Gan Ning     | amused | You slept badly? People say that it is the bells.
8029  | lord         | amused | I like music. Come closer.
8029  | Gan Ning     | amused | A lord who boards first and asks later! Keep a bench free for me.
9010  | Wei Yan      |        | The gate is open to whoever can beat me. It saves me a letter.
9010  | lord         |        | And your governor?
9010  | Wei Yan      | amused | My governor will notice when the taxes are late.
9028  | Huang Zhong  | amused | I have sent the children first. Be kind to them.
9028  | Huang Zhong  | angry  | They say that you were polite. So I shall tell you beforehand where I aim.
9029  | Huang Zhong  | angry  | I am old, they say. Stand still a moment and tell me what you think.
9029  | lord         |        | I think that your first two arrows missed on purpose.
9029  | Huang Zhong  | amused | And you did not shoot when my horse fell. Then neither of us is a fool.
10010 | Ma Dai       |        | My cousin does the talking.
10010 | lord         |        | And what do you do?
10010 | Ma Dai       | sad    | I stood behind you all the time. Nobody ever turns round. You did.
10020 | Pang De      | amused | One of us goes home in this box. I had it made in my size, to be polite.
10020 | lord         |        | It looks roomy.
10020 | Pang De      | sad    | Not today, then. Would somebody take the other end?
10028 | Ma Chao      | sad    | The west has sent you its riders. I have sent you nothing yet.
10028 | Ma Chao      | angry  | So many horses without riders. Now look for the white one.
10029 | Ma Chao      | angry  | My father is dead, my brothers are dead, and you stand between me and the man who did it.
10029 | lord         | sad    | I am sorry for the first, and the second will not bring them back.
10029 | Ma Chao      | sad    | The horses are tired. So am I. The west will remember that you let us pass.
11015 | Cheng Yu     | amused | I have counted the stones. There is one for each of you, and a few for friends.
11015 | lord         |        | We have come without friends.
11015 | Cheng Yu     | sad    | Eighty stones left over. I cannot bear waste.
11028 | Pang De      |        | They want me to wait up here until I am needed. The coffin does not mind.
11028 | Pang De      | angry  | It seems that I am needed. Would somebody hold the lid?
11029 | Pang De      | angry  | You again! Do you know what it is like to carry a coffin up a mountain?
11029 | lord         |        | You could have hoped for the best and left it below.
11029 | Pang De      | sad    | Still empty. I do not know whether to thank you.
12010 | Zhurong      | amused | Five knives, five captains. My husband holds the spare ones.
12010 | lord         |        | Everybody, remember what the scout said.
12010 | Zhurong      | angry  | You ducked! In ten years nobody has thought of that.
12020 | Meng Huo     | amused | Last time I slipped. Today I wear other shoes.
12020 | lord         |        | They look new.
12020 | Meng Huo     | angry  | Anybody slips in new shoes. This one does not count either.
12030 | Meng Huo     | angry  | Four times it was the weather. This time I have not even looked up!
12030 | lord         | amused | Then please look at us.
12030 | Meng Huo     | sad    | It was the weather again. You did not notice, but I did.
12038 | Zhurong      | amused | He is still polishing the elephants. Talk to these until he is ready.
12038 | Meng Huo     | amused | The elephants shine! All that went before was only practice.
12039 | Zhurong      | amused | My husband says that he was never really caught. He says it six times a day.
12039 | lord         | amused | Then I shall ask him once more, with witnesses.
12039 | Meng Huo     | sad    | Seven times caught and seven times freed. The south will not rise again. It is too embarrassing.
13015 | Zhang Fei    | angry  | I AM ZHANG FEI! WHO WANTS TO DIE FIRST?
13015 | lord         | amused | After you, please.
13015 | Zhang Fei    | sad    | You stopped your ears! All of you! That is no way to fight a man.
13028 | Zhao Yun     |        | Softly, please.
13028 | Zhao Yun     | angry  | Now you have woken the child.
13029 | Zhao Yun     | angry  | Make way. The child must sleep.
13029 | lord         |        | There are a hundred thousand of us!
13029 | Zhao Yun     | amused | So many? I did not count.
14015 | Huang Gai    | amused | This time the ships are full, and the wind is right. Can you smell it?
14015 | lord         | amused | We can. We have brought buckets.
14015 | Huang Gai    | sad    | Buckets. Forty years on the river, and I lose to buckets.
14028 | Zhou Yu      |        | One string is still out of tune. Please begin without me.
14028 | Zhou Yu      | amused | You fight out of time, but with feeling. Listen, now comes the theme.
14029 | Zhou Yu      | amused | Do you feel the wind? It has turned. Please listen, this is the best part of the piece.
14029 | lord         |        | The one with the fire?
14029 | Zhou Yu      | sad    | You played half a note too early. It was beautiful all the same.
15015 | Dian Wei     | angry  | One gate, one man. Go round.
15015 | lord         |        | There is no way round.
15015 | Dian Wei     |        | The last ones stole my halberds while I slept. You came while I was awake. I thank you for that.
15028 | Zhang Liao   |        | I have eight hundred men. You have not met them yet.
15028 | Zhang Liao   | angry  | All eight hundred are awake now. That was you.
15029 | Zhang Liao   | angry  | I am Zhang Liao. I say it so that you know what to tell your children.
15029 | lord         |        | They are asleep. Please do not shout.
15029 | Zhang Liao   | sad    | Eight hundred rode out, and you still stand. That has not happened before.
16015 | Zhuge Liang  | amused | The gate is open, and I am alone. Come in, if you can believe that.
16015 | lord         |        | I always believe what I am told.
16015 | Zhuge Liang  | sad    | You simply walked in. In none of my books does anybody simply walk in.
16028 | Sima Yi      |        | There is no need to fight today. Nor tomorrow.
16028 | Sima Yi      | sad    | You are in a hurry. Well, everybody has a fault. I have time to correct it.
16029 | Zhuge Liang  | sad    | Seven lamps, and the wind is at the door. Hold it shut for me a little longer.
16029 | Sima Yi      |        | No hurry. I have waited for better men than either of you.
16029 | Sima Yi      | amused | You attacked. How refreshing. In sixty years nobody thought of that.
17010 | Diaochan     | amused | Would you really strike me? Lay down your swords, and there will be tea.
17010 | lord         |        | Eyes on your shoes, everybody. Forward!
17010 | Diaochan     | amused | A whole army that looks at its shoes. It is the politest thing that has ever happened to me.
17020 | Lu Bu        | angry  | Three masters, and now a wizard. He at least does not want to be called father.
17020 | lord         |        | What does a shadow cost?
17020 | Lu Bu        |        | My shadow costs more than you have. But you may say that you have seen it from behind.
17028 | Zuo Ci       | amused | Careful, they are only paper. You could cut yourself.
17028 | Zuo Ci       | amused | All torn, and I had only just folded them! Come up, there is one trick left.
17029 | Zuo Ci       | amused | Here you are! I had the ending ready, but you have walked all over it.
17029 | lord         | amused | Then pour one last cup and tell me how it goes.
17029 | Zuo Ci       | amused | It goes on, of course. It always does. That is the only trick I know.
"""

# What a hero says when he joins a lord for the first time. Whoever has fought before his eyes also says why he begins at
# level 1 again.
GREETINGS = """
Yue Jin       | Which wall? I only ask because I am usually over it by now.
Liao Hua      | I have outlived four lords. Please do not take it as a threat.
Han Dang      | Three lords so far, and I have buried only two of them.
Cai Yan       | I sing of exile and wolves. For weddings I charge extra.
Mi Zhu        | My purse is yours, my lord. It used to be heavier.
Xiao Qiao     | My sister is the famous one. I am the one who counts the arrows.
Cheng Yu      | Give me a wall and enough stones. The rest is arithmetic.
Fa Zheng      | I repay every meal and every slight. What is for dinner?
Zhang Zhao    | Your plan is bad, my lord. There, now we know each other.
Xu Huang      | I sent my old men home. The new ones need drill, and so do I.
Ma Dai        | I came at noon, unnoticed. My new riders still make a noise. Drill them.
Gan Ning      | If you hear bells at night, it is only my new crew, practising.
Cao Ren       | Put me somewhere hopeless. I like the quiet.
Gongsun Zan   | My best riders fell. Train us again, and we win quickly.
Zhou Cang     | About your shoes: no hard feelings? Nobody ever drilled me. You may begin.
Huang Gai     | Fifty strokes for one victory. My back is sore, so begin gently.
Xun Yu        | A good list has won more battles than any sword. I have brought several.
Huang Yueying | The ox is made of wood. Please do not feed it.
Lu Su         | Half my grain is yours. The other half I gave away on the road.
Xiahou Yuan   | I was expected in three days. Shall I come back?
Huang Zhong   | Sixty winters, and I begin anew every spring. Has anybody a chair?
Sun Shangxiang| My maids are armed. So are their maids.
Zhang He      | I took the long way, to see the ground. My men are new to it.
Ma Chao       | I seek a man who has just shaved. Train my tired horses until I find him.
Taishi Ci     | Keep my halberd, I keep your helmet. With the bow I begin anew.
Hua Tuo       | Show me your tongue, my lord. Yes, you may march.
Xu Chu        | They gave me armour. I gave it back.
Wei Yan       | I know a shorter road to everything but drill. So let us begin with that.
Ling Tong     | Old enough, before you ask. My three hundred are younger, so train us.
Xiahou Dun    | One eye is enough. I only look forward.
Zhang Fei     | I AM HERE! Was that too loud?
Lu Meng       | I have read all my books on the way. Do you have others?
Guo Jia       | Ten reasons why you will win. The wine is the first.
Pang Tong     | You may stare, my lord. The plans are on the inside.
Lu Xun        | We could attack now. In summer everything burns better.
Dian Wei      | Show me the gate. The rest of you can go to bed.
Guan Yu       | Keep the wine warm. I shall not be long.
Zhou Tai      | Ask me about the scars. The last ones still hurt, so begin slowly.
Cao Cao       | I have read your letters, my lord. The sealed ones, too.
Liu Bei       | You look tired. I have brought you sandals, I make them myself.
Sun Quan      | My brother conquered it all. I am the one who still has the keys.
Zhang Liao    | Eight hundred men will do. More would only get lost.
Zhao Yun      | Last time I carried a child through a hundred thousand men. What is it today?
Sun Ce        | Is this your whole map? We shall need a larger table.
Sima Yi       | There is no hurry, my lord. There never is.
Zhuge Liang   | Others had to knock three times. But you paid in advance.
Zhou Yu       | Your trumpeter is flat. We begin with him.
Hua Xiong     | Did anybody drink that wine? My men did. Drill us from the beginning.
Zhang Jiao    | I have looked for your star again. It has grown. Mine begins anew.
Yan Liang     | I look round now. One lesson was enough. For the others I need a teacher.
Wen Chou      | I am still angry. My new men are not angry enough. Train them.
Gao Shun      | No wine, no gifts. My men have not broken a camp yet. Drill us.
Chen Gong     | My first advice: send nobody out untrained. I mean my own men.
Pang De       | The coffin stands next to my bed. The horse is new, so we begin at a walk.
Meng Huo      | An eighth time? No, today I came by myself. The elephants did not.
Zhurong       | Hold this apple on your head, please. I am a little out of practice.
Jia Xu        | I begin anew with each lord. Each thinks that it was his idea.
Diaochan      | You were holding swords, gentlemen. My new dancers would like to learn.
Zuo Ci        | You have hired one of me. The other seven hundred know all the tricks.
Lu Bu         | Do not call me your son. My riders ran away, and the new ones fall off.
Guan Ping     | Father keeps the beard, I keep the seal. My men are new, so we begin with drill.
"""


def pages(text):
    """Lines in the order of the design, gathered by the number or key that stands before them."""
    told = {}
    for key, *words in lines(text):
        told.setdefault(key, []).append(words)
    return told


def main():
    ids = {row[1]: int(row[0]) for row in lines(HEROES)}

    def spoken(who, mood, words):
        name = who.removeprefix("ally ")
        speaker = "left hero:-1" if who == "lord" else f"{'right' if name == who else 'left'} hero:{ids[name]}"
        return f"{speaker} look:{mood} say:{words}" if mood else f"{speaker} say:{words}"

    table("story", "plot.json", {page: [words for (words,) in told] for page, told in pages(OPENING).items()})
    table("story", "historyTxt.json", {map_: [words for (words,) in told] for map_, told in pages(HISTORY).items()})
    table("story", "story.json", {
        f"defeated {army}": [spoken(*line) for line in told] for army, told in pages(TALKS).items()})
    greetings = dict(lines(GREETINGS))
    table("story", "greetings.json", {str(hero): greetings[name] for name, hero in ids.items()})


if __name__ == "__main__":
    main()
