"""What is told: the opening story, the history of each campaign map, and the talks before and after great battles."""
from make_heroes import HEROES
from tables import lines, table

# Four pictures. The last page ends the story after its only line.
OPENING = """
1 | For four hundred years the house of Han has ruled all under heaven. Now the emperor is small, and his courtiers are great.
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

# Talks of the campaign. "lord" is the player, who stands on the left. The last line of an army is spoken after its defeat.
TALKS = """
1001  | Zhou Cang    | Another little lord with a clean sword! Hand over the rice, and you may keep your shoes.
1001  | lord         | You burned my town this morning. I have come about the bill.
1001  | lord         | Shoes are all that they left behind.
1009  | Gongsun Zan  | You there, with the banner! My riders are surrounded, and I am in a bad mood. Will you go on watching, or help?
1009  | lord         | Hold the hill. We are coming through.
1009  | Gongsun Zan  | I have fought alone for a year, and it is bad for the horses. If you need white riders, you will find us in the tavern.
1020  | Zhang Jiao   | The blue sky is dead. I have seen your star, young lord, and it is a very small one.
1020  | lord         | Small stars are hard to hit. Tell your people to go home, old man.
1020  | Hua Tuo      | Yellow scarf or none, they all bleed red. I have mended your soldiers. Somebody should travel with you who knows how.
2010  | Hua Xiong    | Four captains came out to me today. I did not even learn their names. What is yours?
2010  | lord         | You will hear it often enough.
2010  | lord         | Bring the wine, it should still be warm.
2029  | Lu Bu        | Is that all of you? Go back and fetch the others.
2029  | lord         | The others are behind you.
2029  | Lu Bu        | A good fight. Remember my face, you will see it again when I have found a better master.
3019  | Jia Xu       | You have come by the northern road, as I hoped. And you have seen through it, as I feared.
3019  | lord         | Why serve such men with such a head?
3019  | Jia Xu       | Because they listen. Perhaps one day somebody better will.
4019  | Taishi Ci    | One of us, alone, on this hill. My governor thinks that I am counting boats.
4019  | lord         | Then he does not know what he has.
4019  | Taishi Ci    | You took my halberd and I took your helmet. Let us call it the beginning of a friendship.
5019  | Lu Bu        | The rain stops for nobody. Not even for me.
5019  | lord         | Come down, wolf. Your own men have sold your halberd.
5019  | Lu Bu        | Tie me a little looser, will you? No? I thought not.
6019  | Wen Chou     | You killed my brother in arms. I did not come to talk.
6019  | lord         | Then do not let me keep you.
6019  | lord         | Their granaries are burning. One can read by it for miles.
7019  | Zhang He     | Three brothers give me three orders. So I shall follow the ground instead.
7019  | lord         | And what does the ground say?
7019  | Zhang He     | That you stood on the better side of the river. I have read enough.
8029  | Gan Ning     | You cannot sleep? People say that it is the bells.
8029  | lord         | I like music. Come closer.
8029  | Gan Ning     | A lord who boards first and asks later! Keep a bench free for me.
9029  | Huang Zhong  | I am old, they say. Stand still a moment and tell me what you think.
9029  | lord         | I think that your first two arrows missed on purpose.
9029  | Huang Zhong  | And you did not shoot when my horse fell. Then neither of us is a fool.
10029 | Ma Chao      | My father is dead, my brothers are dead, and you stand between me and the man who did it.
10029 | lord         | I am sorry for the first, and the second will not bring them back.
10029 | Ma Chao      | The horses are tired. So am I. The west will remember that you let us pass.
11029 | Pang De      | You again! Do you know what it is like to carry a coffin up a mountain?
11029 | lord         | You could have hoped for the best and left it below.
11029 | Pang De      | Still empty. I do not know whether to thank you.
12039 | Zhurong      | My husband says that he was never really caught. He says it six times a day.
12039 | lord         | Then I shall ask him once more, with witnesses.
12039 | Meng Huo     | Seven times caught and seven times freed. The south will not rise again. It is too embarrassing.
13029 | Zhao Yun     | Make way. The child must sleep.
13029 | lord         | There are a hundred thousand of us!
13029 | Zhao Yun     | So many? I did not count.
14029 | Zhou Yu      | Do you feel the wind? It has turned. Please listen, this is the best part of the piece.
14029 | lord         | The one with the fire?
14029 | Zhou Yu      | You played half a note too early. It was beautiful all the same.
15029 | Zhang Liao   | I am Zhang Liao. I say it so that you know what to tell your children.
15029 | lord         | They are asleep. Please do not shout.
15029 | Zhang Liao   | Eight hundred rode out, and you still stand. That has not happened before.
16029 | Zhuge Liang  | Seven lamps, and the wind is at the door. Hold it shut for me a little longer.
16029 | Sima Yi      | No hurry. I have waited for better men than either of you.
16029 | Sima Yi      | You attacked. How refreshing. In sixty years nobody thought of that.
17029 | Zuo Ci       | Here you are! I had the ending ready, but you have walked all over it.
17029 | lord         | Then pour one last cup and tell me how it goes.
17029 | Zuo Ci       | It goes on, of course. It always does. That is the only trick I know.
"""


def pages(text):
    """Lines in the order of the design, gathered by the number or key that stands before them."""
    told = {}
    for key, *words in lines(text):
        told.setdefault(key, []).append(words)
    return told


def main():
    ids = {row[1]: int(row[0]) for row in lines(HEROES)}

    def spoken(who, words):
        # The reader drops the four letters "say:".
        return f"left hero:-1 say:{words}" if who == "lord" else f"right hero:{ids[who]} say:{words}"

    table("story", "plot.json", {page: [words for (words,) in told] for page, told in pages(OPENING).items()})
    table("story", "historyTxt.json", {map_: [words for (words,) in told] for map_, told in pages(HISTORY).items()})
    table("story", "story.json", {
        f"defeated {army}": [spoken(who, words) for who, words in told] for army, told in pages(TALKS).items()})


if __name__ == "__main__":
    main()
