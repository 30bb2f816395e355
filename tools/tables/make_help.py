"""The help book. The game asks its server for it; a help button opens the topic of its number.

The buttons count from 1001 without a gap, and what lies beyond the last topic opens the last one. 1020 to 1029 are the
VIP levels from 1 to 10: their lines aren't wrapped, so each must fit on the smaller page (some 70 letters).
"""
from tables import table

# Number and title of a topic, then its paragraphs. An "a" alone leaves a line free.
TOPICS = """
1001 Tavern
Heroes of four kinds sit here: skill, might, strategy and support.
A higher office makes greater heroes listen to you, and so does a victory over their own flag on the campaign map.
The more stars a hero has, the more soldiers he learns to lead. Your office decides how many heroes may serve at once.
Leadership decides plain blows, courage skills and intelligence stratagems: for him who strikes, and for him who is struck. Ten points more than the foe's mean 5 to 7% more damage dealt, and as much less taken.
Attack and defence come from equipment and sciences. Two heroes in the same armour differ in the rest.
Dismissed heroes keep their level and wait until you recruit them again.
1002 Education
Education moves the extra leadership, courage and intelligence of a hero. It may take from one of them, but it gives the others more.
Compare the new set with the old one and take it or keep what you had.
Leadership makes plain blows harder, courage skills, intelligence stratagems. Each also softens those of the foe. Ten points make about 5%.
Dearer kinds of education reach higher values. The limit rises with the hero's level.
1003 Equipment
Every hero wears a weapon, an armour, a horse, a cloak, a book and a tally.
Drag a piece onto its place to put it on, and out of it to take it off. Touch and hold it to read about it.
A better piece inherits the smiths' work on the one that it replaces: as many levels as the same silver buys. So does another of the same quality.
Scholars have no use for swords and horses, and nobody else reads books. Tap a piece, and your generals find out whom it helps most.
The flag stands for a hero's leadership, the fist for his courage, the book for his intelligence.
The quality runs from white over blue, green, yellow and red to purple.
1004 Offices
Prestige opens the next office and is not used up. You earn it by investing in cities, by beating other lords' castles and by winning duels in the arena. Each winter your place there brings some, too.
With each new office you receive three salaries at once, and from then on one a day. Many also bring a farm, a silver mine or a hero.
Draw your salary every day. At 05:00 a new day begins, and what you left is lost.
The king and his ministers draw their salary two to four times.
1005 Training
A hero in training earns experience while he goes on fighting for you. Battles alone teach him nothing.
One hour is always free, longer times only at your first levels. Better kinds of training cost gold and bring more.
A drill turns merit into experience at once. It costs more with each level of yours and with some of the Academy's, and brings more with each level of the Academy. After several in a row the drill masters need a rest, whichever hero comes next.
No hero rises above your own level. At level 51 he stops until he is reborn.
A rebirth costs him 20 levels and lets him rise 10 levels higher than before.
1006 Inheritance
One hero passes his level on to another and begins anew. Each hero can give once and receive once.
Normal inheritance costs silver, special inheritance gold, and it keeps more.
Look at the preview before you confirm. It cannot be taken back.
1007 Daily tasks
Tasks come with level 40. Accept one at a time. Its stars say how often you must do it.
Finish the hardest one on your list, and the next may have a star more. On Mondays you begin with one star again.
Six tasks a day bring merit, and most of those with five stars or more also a piece of equipment.
You can give a task up. What you have done for it is lost then.
From VIP 2 you can ask for other tasks, from VIP 4 finish one at once. Either costs 10 gold.
1008 Merchants
A merchant brings equipment for silver, horses on one side and cloaks on the other.
Below his wares you read how likely he brings each. The dearer the merchant, the better his worst piece.
With luck he also sends a better merchant to you. That one leaves after his visit.
Without a free place in the store house a piece waits a day for you. Then it is sold.
1009 Battle of the Silver Mines
From 21:00 to 21:29 the three kingdoms fight over 34 mines. You start in your camp.
March to a neighbouring mine, or attack it when it belongs to another kingdom. Richer mines lie in the middle.
Mine silver whenever your cooldown allows. The fewer lords dig there, the more each of them finds.
The richer a mine, the stronger its lords. Gold or merit encourages your troops.
Dig, win and hold out: such deeds earn tokens, with which you call up men, raid, march or harass.
1010 Kingdom War
On one day of each year the kingdoms fight for the throne of the land.
Sign up from 09:00 to 20:49. Armies gather from 21:00 and from 21:20, and fight a quarter of an hour later.
Until then, tap your side's champion to fight a duel yourself, and encourage your men. Morale and anger make an army stronger.
Whoever does not fight can cheer, for silver if his side wins.
1011 Contest for the Throne
Challenge for one of the two seats of the crown princes.
From 21:00 to 21:29 everybody else may bet silver on one of the two princes.
The princes fight up to three duels. The winner is king of his kingdom and appoints his ministers.
1012 Sieges
The leader or vice leader of a legion of level 10 signs up from 12:00 to 19:59, once he is level 30 himself. Nobody besieges in winter.
Members gather from 20:00 to 20:15 for the first battle and from 20:20 to 20:35 for the second.
In the legion that holds a city, each member may levy its silver once a day.
1013 Formation
Drag heroes onto the grid. The right column is the front line and takes the first blows.
Each portrait says whom he leads. Foot and shields bear blows best and belong where most of them fall: usually to the front.
Bows reach the last man of a row, spears go through all of it, and axes along a line. Against them another line-up may help.
Opened before an attack, this screen shows the foe opposite, how the battle usually goes, and in which round somebody falls. Tap him to read why.
Beside each formation stands the best that you have found in it against this foe, of ten battles. Tap one to try your heroes there.
A double tap or a drag out of the grid removes a hero.
Every formation opens up to five places as you study it. Your default formation also defends your castle.
1014 Battle of the Silver Mines
Held in autumn, the third day of each game year, from 21:00 to 21:29, for lords of level 30 and above who belong to a kingdom.
The silver that you mine is yours. The best lords and the best kingdom are named at the end.
1015 Kingdom War
Held in summer, the second day of each game year. Sign up from 09:00 to 20:49. Your army then fights, whether you are there or not. From level 30 on you can be there.
At 21:00 two kingdoms gather against each other, and at 21:20 the victor meets the king's own. Whoever leads the last victors is king of the land until next summer.
All who fight earn merit and silver. Those who stay at home can cheer.
1016 Contest for the Throne
Held in spring, the first day of each game year. Challenge from 14:00, bet from 21:00, and see the new king by 21:40.
Guess the right prince and your bet comes back twofold or fourfold.
1017 Sieges
Held every evening but in winter. From 12:00 to 19:59 the leader taps a great city on the world map and signs up. Battles begin at 20:15 and 20:35.
Beat the garrison or the legion that holds a city, and each member may levy its silver once a day.
1018 Hosts
A host is too large for one lord. Create a team or join one. Whoever beats one of its armies earns full merit, all others half.
From 13:00 to 14:00 and from 20:00 to 23:00 elite hosts take the field. They bring twice the merit, and equipment more often.
The founder starts the attack. Invite others through the chat.
1019 How to grow stronger
Quests: your targets say what comes next, and they pay silver. Everyday deeds earn points, and these open six chests a day.
Buildings: tap one to raise it and to work in it. Begin with the Main Hall. Its level is your own, and no other building can rise above it.
Builders: a team takes on more work until two hours of it are waiting. You begin with two teams.
Cooldowns: pull the tab at the left edge of the screen to see who is still busy. Gold ends a wait, and the plus hires more builders.
Silver: levy it in the Main Hall, up to 50 times a day, on your first day 80 times. After four or five levies in a row the people need about ten minutes of rest. A levy by force does not wait, but it costs gold and loyalty.
Loyalty: loyal people pay almost twice as much. They count who comes home from your battles. Four of five soldiers are all that they ask for; the angrier they are, the fewer it takes to please them.
Gold: it ends waits, hires builders and buys what the Shop sells. Some is free every day: tap the icons with a red mark.
Goods: what you buy in the Shop lies under "My items" until you use it. The green hand above shows how long it still works.
Soldiers: call them up in the Barracks for food. Three calls a day are free, one every twenty minutes, and a higher Barracks brings more men with each.
Food: your fields yield some every ten minutes, farms far more. From level 12 on the Granary trades it, at a price that changes every half hour.
Offices: from level 21 on your prestige opens offices in the Main Hall. They bring silver every day, and more heroes may serve you.
Workshop: it comes with level 34. Make the ware that is in demand, ten times a day for free, and sell when the price stands high.
Merit: battles bring it. On the campaign's road each star that you win at an army for the first time adds a fifth, so a second visit may pay. An army above your own level pays more, one far below you less, so what an army promises can fall when your Main Hall rises.
Orders: battles take military orders. One comes back every twenty minutes until you hold 50, and the plus beside them buys more.
Your castle: from level 16 on lords of other kingdoms may attack it, more often when you attack theirs: some come for their silver within the hour. A defeat costs at most a tenth of your silver and brings eight hours of peace.
a
Heroes: train all of your formation and give each a full set of equipment. One weak place breaks the line.
Equipment: strengthen weapons and tallies before the rest.
Sciences: spend merit on them. They serve every hero you have.
Battles: foot soldiers, horsemen and archers each fear another kind. Look at the foe before you choose your front.
Legion: join one. Its arts help you every day.
1020 VIP 1
Bought gold raises your VIP level, and it never falls.
Each level has a gift bag, and one more levy by force a day at 2 gold.
A fourth training place can be bought.
You speak to the world twice as often.
1021 VIP 2
Better training: four times the experience.
A fourth team of builders can be hired.
The third merchant of each kind comes when you send for him.
Other daily tasks for gold, when you like none on the list.
Good equipment can have a second hidden attribute.
1022 VIP 3
Strengthening for gold never fails.
Training for 48 hours, or for eight times the experience.
A fifth training place can be bought.
One more free draw of the lottery every day.
1023 VIP 4
Five deals with the merchants at once.
A fifth team of builders can be hired.
A daily task can be finished at once for gold.
1024 VIP 5
Drills for gold instead of merit.
Training for 25 times the experience, and a sixth place for it.
A sixth team of builders can be hired.
1025 VIP 6
The workshop sells overseas, at twice the price.
A seventh training place can be bought.
One more free draw of the lottery every day.
1026 VIP 7
Good equipment can have a third hidden attribute.
An eighth training place can be bought.
A seventh team of builders can be hired.
1027 VIP 8
The best training of all: 100 times the experience.
Nine levies by force a day for 2 gold each.
1028 VIP 9
A ninth training place can be bought.
An eighth team of builders can be hired.
One more free draw of the lottery every day.
1029 VIP 10
A ninth team of builders can be hired.
Eleven levies by force a day for 2 gold each.
1030 Refining
Yellow, red and purple equipment holds up to three hidden attributes. Refining rolls them anew.
What is good for one hero may be of no use to another: stratagems are for scholars, attack and skills for all others.
A normal refining costs silver. A careful one costs gold and spares the attributes that you lock. In brackets stands the best value there is.
Keep the old values or take the new ones. A second and a third attribute are opened for gold.
"""


def topics():
    found = []
    for line in TOPICS.strip().splitlines():
        if line[:4].isdigit():
            found.append({"id": int(line[:4]), "theme": line[5:], "context": []})
        else:
            found[-1]["context"].append(line)
    return found


def main():
    table("help", "help_book.json", {
        "id": 1, "systemname": "Help", "tip": "Tap the arrow to go back.", "helpDates": topics()})


if __name__ == "__main__":
    main()
