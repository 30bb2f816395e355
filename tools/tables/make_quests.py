"""Main targets, main quests and the daily activeness.

What a target or quest asks for is a word or two that the server tests (practice/messages/quests.cpp):

    level 5          the castle has level 5             building 2 10    building 2 has level 10
    army 1009        this campaign army is beaten       heroes 3         so many heroes are in service
    hero 30          a hero has reached this level      strengthen 10    a piece of equipment has this level
    science 5        a science has this level           office 3         the player holds this office
    capital          he lives in a city of his kingdom  legion           he belongs to a legion
    arena 100        he stood at this rank or better    step 2000        the campaign has come so far
    invest 10        he invested so often in a city: any deed counts like that, by the words there

Who does what at which level, the sensible beginner tells: bench/beginner_days lists for each target and quest when he
had it and what it was worth to him then.
"""
from growth import coded, silver
from make_campaign import maps
from make_castle import OFFICES
from tables import lines, table

# Where the "go" button of a row leads: kind and argument.
GO = {
    "hall": (0, 0), "barracks": (0, 2), "armoury": (0, 6), "academy": (0, 8), "granary": (0, 10), "workshop": (0, 19),
    "campaign": (1, 0), "tavern": (2, 0), "science": (3, 0), "world": (4, 0), "farm": (0, 20), "mine": (0, 21), "invest": (5, 0), "capital": (6, 0),
    "offices": (7, 0), "legion": (8, 0), "arena": (9, 0), "education": (10, 0), "raid": (11, 0),
    "smiths": (12, 0), "market": (13, 0), "merchants": (14, 0), "wares": (15, 0), "soldiers": (16, 0), "drill": (17, 0),
    "Gongsun Zan": (2, 14), "Hua Tuo": (2, 26),  # the tavern, where he waits
}

# The chain of main targets. The reward is told in levies at the castle level that the player has by then.
TARGETS = """
# id | on the icon | title | condition | at level | levies | go | what to do
101 | First Blood      | First Blood              | army 1001     | 2   | 3   | campaign | Yellow Turbans camp at your gate. Beat their first band on the campaign map.
102 | Main Hall Lv. 3  | A Roof over Your Head    | level 3       | 3   | 1.5 | hall     | Raise the Main Hall to level 3. The elders are tired of meeting under an umbrella.
103 | Win 3 battles    | The Road to Julu         | army 1003     | 5   | 1.5 | campaign | Follow the rebels along the road and beat three of their bands.
104 | Barracks Lv. 3   | Men at Arms              | building 2 3  | 6   | 1   | barracks | Raise the Barracks to level 3, so that more men answer the call.
105 | Equipment Lv. 2  | A Sharper Edge           | strengthen 2  | 6   | 1.5 | smiths   | Let the smiths strengthen a piece of equipment. They have been idle since the fire.
106 | Free Julu        | The Siege of Julu        | army 1009     | 9   | 3   | campaign | A rider on a white horse fights alone at Julu. Break through to him.
107 | Three heroes     | The White Rider          | heroes 3      | 9   | 1.5 | Gongsun Zan | Take Gongsun Zan into your service. The tavern keeps a table for him.
108 | Science Lv. 2    | Study War                | science 2     | 9   | 1.5 | science  | Have your scholars raise any science to level 2. They promise not to explain it.
109 | Main Hall Lv. 9  | Stone instead of Clay    | level 9       | 9   | 1.5 | hall     | Raise the Main Hall to level 9. This time nothing in it should burn.
110 | Zhang Jiao       | The End of the Prophet   | army 1020     | 9   | 4   | campaign | Beat Zhang Jiao at Guangzong and end the rebellion.
111 | Four heroes      | The Old Physician        | heroes 4      | 10  | 1.5 | Hua Tuo  | Hua Tuo wants to follow your army. Take him into your service, and hide the bitter tea.
112 | Main Hall Lv. 12 | A City with a Name       | level 12      | 12  | 1.5 | hall     | Raise the Main Hall to level 12. Then the Granary opens its gates.
113 | Hero Lv. 5       | Sweat Saves Blood        | hero 5        | 13  | 1.5 | drill    | Train a hero until he reaches level 5. He may complain, he may not stop.
114 | Trade food       | Rice before Steel        | trade 1       | 13  | 1.5 | market   | Buy or sell food in the Granary. The arrow knows which of the two is wise today.
115 | Hua Xiong        | The Wine Is Still Warm   | army 2010     | 13  | 3   | campaign | Dong Zhuo's captain Hua Xiong bars Hulao Pass. Beat him before the cup is cold.
116 | Arena rank 450   | Among Heroes             | arena 450     | 14  | 1.5 | arena    | Heroes measure their strength in the arena. Reach rank 450 there.
117 | Gao Shun         | The Camp That Never Fell | army 2020     | 15  | 3   | campaign | Gao Shun has never lost a camp. Take his at Mengjin.
118 | Main Hall Lv. 18 | Lord of the Valley       | level 18      | 18  | 1.5 | hall     | Raise the Main Hall to level 18. From up there you can see who owes you taxes.
119 | Lu Bu at Luoyang | One against All          | army 2029     | 19  | 5   | campaign | Lu Bu waits before Luoyang, alone against everybody. Prove that it is not enough.
120 | The capital      | A Seat at Court          | capital       | 20  | 2   | capital  | The kingdoms open their gates. Move your castle to your kingdom's capital, or to another of its cities.
121 | Attack a lord    | A Visit Next Door        | attack 1      | 21  | 2   | raid     | Attack the castle of a lord from another kingdom. Bring sacks for his silver.
122 | Invest once      | Friend of the City       | invest 1      | 21  | 2   | invest   | Invest silver in your city. It thanks you with prestige, and prestige leads to offices.
123 | First office     | A Hat of Office          | office 1      | 22  | 2   | offices  | Rise to your first office. It pays a salary every day.
124 | A merchant       | The Best Horses          | employ 1      | 22  | 2   | merchants  | Employ a merchant at the Armoury. He knows who sells, and why so cheaply.
125 | Join a legion    | Under One Banner         | legion        | 24  | 3   | legion   | Alone you are a lord, together you are a power. Join a legion or start one.
126 | Xu Huang         | An Axe at the Gate       | army 3010     | 25  | 4   | campaign | Xu Huang guards Xinfeng with an axe as tall as he is. Beat him.
127 | A silver mine    | A Mine of Your Own       | mine 1        | 25  | 2   | mine     | A Village Constable may hold a silver mine. Take one from the bandits, who never pay rent.
128 | Hero Lv. 20      | A Captain of His Own     | hero 20       | 28  | 2   | drill    | Train a hero to level 20. Then give him somebody to shout at.
129 | Jia Xu           | A Quiet Smile            | army 3019     | 30  | 6   | campaign | Beat Li Jue's army at Chang'an and the man who thinks for it.
130 | Main Hall Lv. 26 | Smoke over the Roofs     | level 26      | 26  | 3   | hall     | Raise the Main Hall to level 26. Half the valley cooks there already, and the other half can smell it.
131 | Zhou Tai         | Twelve Scars             | army 4010     | 37  | 4   | campaign | Zhou Tai shows every guest his scars. Beat him at Moling and spare him the thirteenth.
132 | Sell wares       | Silk, Tea and Rouge      | wares 1       | 34  | 3   | wares    | The Workshop opens with the Main Hall's level 34. Produce something there and sell it. The capital buys what is in fashion.
133 | Office Lv. 10    | The Second Signature     | office 10     | 38  | 3   | offices  | Rise to County Assistant. Half of the county runs on your ink.
134 | Taishi Ci        | The Duel at Shenting     | army 4019     | 41  | 6   | campaign | Cross the river and beat Taishi Ci on the temple hill.
135 | Arena rank 200   | The Upper Benches        | arena 200     | 42  | 3   | arena    | Reach rank 200 in the arena. From there one can see who fights.
136 | Science Lv. 30   | A Hundred Small Things   | science 30    | 44  | 3   | science  | Raise a science to level 30. Wars are won by whoever has thought of the bandages.
137 | Main Hall Lv. 50 | Halfway to Heaven        | level 50      | 50  | 4   | hall     | Raise the Main Hall to level 50. The other half has more stairs.
138 | Chen Gong        | The Man Who Left         | army 5010     | 46  | 5   | campaign | Chen Gong has left one lord already. Beat the army of his second.
139 | Office Lv. 15    | Ink on Both Sleeves      | office 15     | 52  | 4   | offices  | Rise to Commandery Scribe. Generals will ask you how to spell "retreat".
140 | Hero Lv. 40      | A Camp of Veterans       | hero 40       | 54  | 4   | drill    | Train a hero to level 40. By then he will tell you how it is done.
141 | Lu Bu at Xiapi   | The Wolf in the Water    | army 5019     | 51  | 8   | campaign | Take Xiapi from Lu Bu, once and for all.
142 | Baima Crossbows  | Count the Bolts          | army 6005     | 54  | 6   | campaign | The crossbows of Baima need a moment between two bolts. Come in that moment.
143 | Yan Liang        | First at Yanjin          | army 6010     | 55  | 6   | campaign | Yan Liang asks who dares. Answer him at Yanjin.
144 | Guandu Lancers   | No Time to Saddle        | army 6015     | 58  | 7   | campaign | Yuan Shao's lancers sleep beside their horses. Call before either is awake.
145 | Guandu           | The Burning Granaries    | army 6019     | 59  | 9   | campaign | Beat Yuan Shao's army at Guandu.
146 | Main Hall Lv. 60 | A View of the River      | level 60      | 60  | 4   | hall     | Raise the Main Hall to level 60 and watch your enemies arrive by boat.
147 | Ten heroes       | Ten at the Table         | heroes 10     | 58  | 4   | tavern   | Have ten heroes in your service. Seat them well apart.
148 | Rear Guards      | Somebody Stayed Behind   | army 7005     | 60  | 7   | campaign | Yuan Shao has left in a hurry and forgotten his rear guards at Liyang. Remind them.
149 | The Ram Crews    | A Knock at the Door      | army 7010     | 63  | 8   | campaign | The ram crews of Wu'an knock only once. Be there first.
150 | Lancers of Ye    | The River Is Dammed      | army 7015     | 66  | 8   | campaign | The lancers of Ye ride along a dry river bed. Somebody should tell them why it is dry.
151 | Zhang He         | The North Is Yours       | army 7019     | 67  | 9   | campaign | Beat the last army of the house of Yuan.
152 | Equipment Lv. 50 | Master of Steel          | strengthen 50 | 57  | 5   | smiths   | Strengthen a piece of equipment to level 50. The smith will ask whether he may keep it.
153 | Main Hall Lv. 70 | The Hill Next Door       | level 70      | 70  | 8   | hall     | Raise the Main Hall to level 70. The masons have run out of valley.
154 | Bell Pirates     | Who Rings at Night?      | army 8005     | 71  | 8   | campaign | Bell pirates land at Xiakou after dark. You will hear them. Let them hear you.
155 | Huang Gai        | The Old Admiral          | army 8010     | 71  | 9   | campaign | Huang Gai is older than his ships and harder to sink. Beat him at Fankou.
156 | Fankou Marines   | Wet Boots                | army 8015     | 72  | 8   | campaign | The marines of Fankou have wet boots and a bad temper. Relieve them of both.
157 | Ling Tong        | Three Hundred Men        | army 8020     | 73  | 8   | campaign | Ling Tong holds the landing at Jiangling. He is young, he is angry, and he is right in your way.
158 | Mianyang Pirates | Ring Twice               | army 8025     | 75  | 9   | campaign | The pirates of Mianyang ring twice: once for dinner, once for help. Come in between.
159 | Gan Ning         | Bells in the Night       | army 8029     | 76  | 10  | campaign | Sink the pirate fleet of Gan Ning at Mianyang.
160 | Main Hall Lv. 80 | Bells for Every Hour     | level 80      | 80  | 9   | hall     | Raise the Main Hall to level 80. Nobody can find the way home by the smoke any more.
161 | Changsha Guards  | No Small Change          | army 9005     | 78  | 9   | campaign | The guards of Changsha want a toll for the bridge and another for the view. Pay in arrows.
162 | Wei Yan          | A Gate from Within       | army 9010     | 80  | 9   | campaign | Wei Yan would open the gate of Guiyang for a better lord. Show him one.
163 | Guiyang Hill Men | Downhill Is Shorter      | army 9015     | 81  | 8   | campaign | The hill men of Guiyang come down faster than they planned. Wait at the bottom.
164 | Office Lv. 25    | Bows for the Colonel     | office 25     | 82  | 8   | offices  | Rise to Colonel of Archers. You need not hit anything yourself.
165 | Lingling Riders  | No Time for Tea          | army 9020     | 83  | 8   | campaign | The riders of Lingling come at breakfast. Be up before them.
166 | Guards of Wuling | Older than the Walls     | army 9025     | 86  | 9   | campaign | The old guards of Wuling have outlived three lords and two gates. Be polite, and be many.
167 | Huang Zhong      | The Third Arrow          | army 9029     | 85  | 10  | campaign | Four towns south of the river wait behind one old archer.
168 | Main Hall Lv. 90 | The Tenth Well           | level 90      | 90  | 9   | hall     | Raise the Main Hall to level 90. The first nine wells have neighbours now.
169 | Tong Pass        | Their Horses Bite        | army 10005    | 87  | 8   | campaign | Qiang lancers hold Tong Pass, and their horses bite. Beat the riders first.
170 | Ma Dai           | The Quiet Cousin         | army 10010    | 88  | 8   | campaign | Ma Dai guards the ford at Weinan and says nothing. Answer him.
171 | Weinan Bows      | Ice on the Strings       | army 10015    | 90  | 8   | campaign | The bowmen of Weinan have cold fingers before breakfast. Skip yours, and call on them.
172 | Pang De          | A Coffin on the Road     | army 10020    | 91  | 9   | campaign | Pang De brings his own coffin to battle. Send him home with it, empty.
173 | Main Hall Lv. 95 | Where Does the Road Go?  | level 95      | 95  | 8   | hall     | Raise the Main Hall to level 95. The old road leads through its kitchen now.
174 | Wuwei Lancers    | Sand in the Soup         | army 10025    | 95  | 9   | campaign | The lancers of Wuwei bring their own sandstorm. Eat first, then beat them.
175 | Ma Chao          | Horses from the West     | army 10029    | 94  | 10  | campaign | Hold your line against Ma Chao and throw him back over the pass.
176 | Rice Monks       | Grace before Meals       | army 11005    | 99  | 8   | campaign | The rice monks of Yangping feed every guest and fight every army. Come as an army.
177 | Main Hall Lv. 100| A Hundred Roofs          | level 100     | 100 | 10  | hall     | Raise the Main Hall to level 100. Take a guide when you go to bed.
178 | Spirit Guards    | Look Closer              | army 11010    | 97  | 8   | campaign | The spirit guards of Nanzheng say that nobody can see them. Beat the ones you see.
179 | Cheng Yu         | Stones from Above        | army 11015    | 98  | 9   | campaign | Cheng Yu waits above the plank roads with a great many stones. Go up before he lets go.
180 | Bazhong Slings   | Mind the Pebbles         | army 11020    | 101 | 9   | campaign | The slingers of Bazhong hit every jar on a wall. Leave your hat at home.
181 | Micang Monks     | A Second Helping         | army 11025    | 103 | 9   | campaign | The monks of Micang have kept some rice for you, and some spears. Take both.
182 | Pang De at Micang| Five Pecks of Rice       | army 11029    | 103 | 10  | campaign | Pang De has found a new lord in the mountains of Zhang Lu. Climb to Micang and ask about the coffin.
183 | Poison Darts     | Wear a Thick Hat         | army 12005    | 104 | 9   | campaign | Poison darts fly at the Lu River. Beat those who blow them.
184 | Zhurong          | Flying Knives            | army 12010    | 106 | 9   | campaign | Lady Zhurong throws knives and seldom asks first. Beat her in the southern jungle.
185 | Red Peak Beasts  | Don't Feed Them          | army 12015    | 108 | 9   | campaign | The beasts of Red Peak have had no breakfast. Beat them before they notice you.
186 | Main Hall Lv. 110| A Map for the Cook       | level 110     | 110 | 9   | hall     | Raise the Main Hall to level 110. Soup leaves the kitchen hot and arrives as ice.
187 | Meng Huo         | He Says He Slipped       | army 12020    | 109 | 9   | campaign | Catch Meng Huo for the first time. He will tell everybody that the ground was wet.
188 | Rattan Shields   | Keep the Matches Dry     | army 12026    | 111 | 9   | campaign | The shields of Sanjiang are woven of rattan and soaked in oil. You will think of something.
189 | Office Lv. 35    | Swept for You            | office 35     | 115 | 9   | offices  | Rise to Inspector of a Province. Everybody sweeps where you look, so look elsewhere.
190 | Meng Huo again   | He Blames the Weather    | army 12030    | 112 | 9   | campaign | Beat Meng Huo once more. You have stopped counting, and he has begun.
191 | Silver Pit       | Silver on Their Horns    | army 12035    | 113 | 9   | campaign | Somebody has gilded the beasts of the Silver Pit. Admire them, then beat them.
192 | Meng Huo         | Seven Times Caught       | army 12039    | 113 | 12  | campaign | Catch Meng Huo for the seventh time and let him go.
193 | Dangyang Shades  | Nobody Casts Them        | army 13008    | 115 | 9   | campaign | Shades that nobody casts march at Dangyang. Show them the sun.
194 | Zhang Fei        | A Voice on a Bridge      | army 13015    | 117 | 10  | campaign | Zhang Fei stands on the bridge of Changban and clears his throat. Hold on to your hat.
195 | Mist Riders      | Hooves without Ground    | army 13022    | 119 | 9   | campaign | The mist riders of Han Ford need no ford. You do, so be quick.
196 | Zhao Yun         | One Rider, One Child     | army 13029    | 121 | 12  | campaign | The first vision shows Changban. Stop the rider whom nobody has stopped.
197 | Shades of Wulin  | Smoke without Fire       | army 14008    | 123 | 9   | campaign | At Wulin the shades smell of smoke before anything burns. Beat them while it is only a smell.
198 | Huang Gai        | Grease on the Deck       | army 14015    | 125 | 10  | campaign | Huang Gai surrenders again, with boats full of straw. Don't let him come alongside.
199 | Ember Bows       | Bring a Bucket           | army 14022    | 127 | 9   | campaign | The bowmen of Huarong light their arrows first. Beat them, and mind your tents.
200 | Zhou Yu          | An East Wind             | army 14029    | 129 | 12  | campaign | At the Red Cliffs all wait for the wind. Don't.
201 | Xiaoyao Ford     | Half a Bridge            | army 15008    | 131 | 9   | campaign | Shades hold the ford at Xiaoyao, and the bridge is only half there. Take the other half.
202 | Dian Wei         | No Way round Him         | army 15015    | 132 | 10  | campaign | Dian Wei stands in a gate, and the gate is the smaller of the two. Go through him.
203 | Iron Echoes      | It Comes Back Louder     | army 15022    | 134 | 9   | campaign | Whatever you shout at Ruxu, the iron echoes return it with interest. Say it with spears.
204 | Zhang Liao       | Eight Hundred Men        | army 15029    | 136 | 12  | campaign | Zhang Liao needs eight hundred men against an army. Bring more than an army.
205 | Shades of Qishan | The Sixth Time           | army 16008    | 138 | 9   | campaign | Somebody has marched to Qishan five times and comes again. His shades know the way by heart.
206 | Zhuge Liang      | An Open Gate             | army 16015    | 140 | 10  | campaign | The gate is open, and Zhuge Liang plays above it. Do what nobody has dared to do: walk in.
207 | Star Bows        | Aim at the Seventh       | army 16022    | 142 | 9   | campaign | The bowmen of Wuzhang aim by the stars. Come on a cloudy night.
208 | Sima Yi          | The Empty Chair          | army 16029    | 144 | 14  | campaign | Sima Yi can wait longer than you. Give him a reason to hurry.
209 | Diaochan         | Look at the Floor        | army 17010    | 146 | 10  | campaign | Diaochan dances before the Crane Gate. Beat her army, and don't watch her feet.
210 | Lu Bu's Shadow   | It Has Two Plumes, Too   | army 17020    | 148 | 11  | campaign | The wolf's shadow is as strong as the wolf was. It only eats less.
211 | Zuo Ci           | The Wizard's Last Cup    | army 17029    | 150 | 20  | campaign | Follow the visions to the peak and finish the wizard's tale.
"""

# Quests of their own. Each appears when its first condition is fulfilled.
QUESTS = """
# id | title | appears | condition | at level | levies | gold | go | what to do
1  | Four Walls and a Gate  | level 1   | level 5      | 5  | 1.3 | 5 | hall     | Raise the Main Hall to level 5. It has been raining in for long enough.
2  | A Call to Arms         | level 2   | building 2 5 | 7  | 1.3 | 3 | barracks | Raise the Barracks to level 5. Whoever answers the call wants a bed.
3  | The Smith's Apprentice | step 250  | strengthen 5 | 12 | 1.3 | 3 | smiths   | Strengthen a piece of equipment to level 5. He has burned his fingers only twice.
4  | Ink before Iron        | step 400  | science 3    | 10 | 1.3 | 3 | science  | Raise a science to level 3. Reading hurts less than being surprised.
5  | The Road to Court      | step 1000 | capital      | 20 | 1.8 | 5 | world    | Free Luoyang from Dong Zhuo, then move your castle to the capital of your kingdom.
6  | Patron of the City     | capital   | invest 10    | 26 | 1.3 | 3 | invest   | Invest ten times in your city. They are thinking of naming a bridge after you.
7  | Stone by Stone         | legion    | donate 3     | 30 | 1.5 | 5 | legion   | Give silver to your legion three times, or all that a day allows at once. A wall forgets nobody who paid for it.
8  | Among the Best         | level 66  | arena 100    | 72 | 2   | 8 | arena    | Reach rank 100 in the arena. Up there people know your name and your weak side.
9  | Manners for Heroes     | level 15  | educate 5    | 26 | 1.2 | 3 | education | Educate your heroes five times. Keep what suits them, forget the rest.
10 | Many Hands             | step 1000 | army 1021    | 10 | 1.5 | 3 | campaign | The host of Guangzong is too large for one lord. Gather a team and beat it.
12 | Heads above the Wall   | level 16  | soldiers 20  | 18 | 2.5 | 3 | soldiers | Lords of other kingdoms may come to your castle now. Call up soldiers twenty times, so that somebody looks back at them.
13 | Blisters and Glory     | level 17  | duel 15      | 19 | 2.5 | 3 | arena    | Fight fifteen duels in the arena. The benches sell more sunflower seeds when you are there.
14 | What Is for Dinner     | level 18  | trade 5      | 19 | 2.5 | 3 | market   | Trade food five times. Your army has begun to ask questions about the soup.
15 | Somebody Else's Cabbage| level 19  | farm 5       | 20 | 2.5 | 3 | farm     | Take five farms outside the walls. The farmers change their lord more often than their boots.
16 | The Horse Fair         | level 20  | employ 5     | 21 | 2.5 | 4 | merchants  | Employ a merchant five times. The horses have been asking when you would come.
17 | The Second Purse       | level 21  | salary 2     | 22 | 2.5 | 4 | offices  | Draw your salary on two days. The first time it might have been a mistake.
18 | Down in the Dark       | level 22  | mine 2       | 24 | 2.5 | 4 | mine     | Take a silver mine twice. The bandits keep coming back for their lunch.
19 | Shoulder to Shoulder   | level 23  | beside 1     | 25 | 2.5 | 4 | legion   | Fight once beside your legion, in a siege or in a team. Somebody has to carry the ladder.
11 | Unwelcome Guest        | capital   | attack 20    | 36 | 4   | 3 | raid     | Attack twenty lords of the other kingdoms. Wipe your boots.
"""

# Quests that come again with a greater number: the first one's id and what all have in common, then a line for each.
# A "*" stands for its number, a "$" for the office of that rank. Each appears when its time comes near.
LADDERS = """
# first id | condition | gold | go | what to do
#   number | at level | title
21  | level *       | 3 | hall     | Raise the Main Hall to level *.
  10  | 10  | The First Street
  20  | 20  | A Market on Every Corner
  30  | 30  | The Second Gate
  40  | 40  | Room for an Opera
  50  | 50  | A Wall round the Wall
  60  | 60  | The Neighbours Complain
  70  | 70  | All Roads Bend
  80  | 80  | Found on Every Map
  90  | 90  | The River Moves Over
  100 | 100 | A Thousand Chimneys
  110 | 110 | Birds Lose Their Way
  120 | 120 | A Day from Gate to Gate
  130 | 130 | Ambassadors Bring Guides
  140 | 140 | The Emperor Is Jealous
  150 | 150 | Nothing Left to Build
41  | building 2 *  | 2 | barracks | Raise the Barracks to level *.
  10  | 13  | Left, Right, Left
  20  | 23  | A Sergeant with a Voice
  30  | 36  | Boots for Everybody
  45  | 53  | The Yard Is Too Small
  60  | 70  | Drums before Breakfast
  80  | 95  | The Cook Asks for Help
  100 | 118 | Nobody Counts Them Now
  120 | 143 | The Ground Shakes
  150 | 150 | An Army on Request
61  | building 6 *  | 2 | armoury  | Raise the Armoury to level *.
  10  | 14  | Sparks at Night
  20  | 26  | A Second Anvil
  30  | 37  | Hammers in Time
  45  | 55  | The Smith Hires a Smith
  60  | 71  | Steel That Sings
  80  | 99  | Swords by the Cartload
  100 | 124 | The Fire Never Goes Out
  120 | 149 | Masters from Afar
  150 | 150 | Arms for the Immortals
81  | building 8 *  | 2 | academy  | Raise the Academy to level *.
  10  | 13  | A Lamp in the Window
  20  | 22  | The Benches Are Full
  30  | 32  | Ink by the Barrel
  45  | 51  | Generals Do Homework
  60  | 69  | A Library with a Ladder
  80  | 92  | Scholars Throw Scrolls
  100 | 120 | The Owl Has a Chair
  120 | 139 | The Stars Are Numbered
  150 | 150 | Nothing Left to Ask
101 | building 10 * | 2 | granary  | Raise the Granary to level *.
  15  | 30  | Grain for the Winter
  30  | 52  | The Cat Has an Office
  50  | 86  | Rice up to the Rafters
  75  | 131 | A Mouse's Dream
  100 | 150 | Let It Snow
  150 | 150 | Rice for an Empire
121 | building 19 * | 2 | workshop | Raise the Workshop to level *.
  35  | 40  | The First Bolt of Silk
  50  | 70  | Tea for the Neighbours
  75  | 108  | Porcelain That Rings
  100 | 141 | Rouge for the Palace
  150 | 150 | The Whole World Buys Here
141 | heroes *      | 3 | tavern   | Have * heroes in your service.
  4   | 9   | A Table for Four
  5   | 18  | The Fifth Chair
  6   | 22  | Somebody Must Cook
  8   | 56  | The Bench Is Full
  10  | 60  | Two Tables, One Quarrel
  12  | 115 | A Round of Twelve
  14  | 136 | Fourteen Opinions
  16  | 150 | The Tavern Moves In
161 | hero *        | 3 | drill    | Train a hero to level *.
  15  | 19  | No More Falling off Horses
  30  | 40  | The Recruits Salute
  50  | 79  | A Name in the Songs
  60  | 106 | The Enemy Sends Regrets
  75  | 136 | The Songs Get Longer
  95  | 150 | Children Play This One
  120 | 150 | A Legend at Breakfast
  150 | 150 | A Statue in the Square
181 | strengthen *  | 3 | smiths   | Strengthen a piece of equipment to level *.
  10  | 18  | Better than New
  20  | 30  | The Smith Signs It
  40  | 55  | A Piece with a Name
  60  | 76  | Not a Scratch
  80  | 97  | The Enemy Wants One, Too
  100 | 122 | Kings Ask the Price
  120 | 147 | Smiths Come to Look
  150 | 150 | Heaven Has None Better
201 | science *     | 3 | science  | Raise a science to level *.
  5   | 14  | The First Scroll
  10  | 17  | A Shelf of Scrolls
  20  | 25  | The Enemy Takes Notes
  30  | 40  | Proved Twice
  40  | 45  | Footnotes That Kill
  50  | 60  | Half of All Wisdom
  75  | 90  | The Book That Ends Wars
221 | office *      | 4 | offices  | Rise to the office of $.
  3   | 24  | A Bell and a Stick
  5   | 27  | Keys to the Cell
  10  | 37  | The Better Ink
  15  | 52  | Two Hats, One Head
  20  | 66  | A Seat with a Cushion
  25  | 83  | Arrows on Request
  30  | 103 | To the Right of the Throne
  35  | 118 | Villages Hide Their Wine
  40  | 132 | Always the Best Horses
  45  | 147 | Every Bridge Asks for You
  50  | 150 | One Chair below Heaven
"""
CAMPAIGN_QUESTS = 241  # and up: one quest a map, with these titles
ARMIES_OF_A_QUEST = 20  # a longer map's appears when so many are left
CHAPTERS = """
Scarves in the Fire
Eighteen Lords and You
The Officers Who Stayed
Across the Great River
Three Lords Too Many
Grain for Ten Years
Three Sons and One Hat
Ships on a Chain
Four Quiet Towns
Bigger than the Law
The Valley without Beggars
Where the Maps End
The Cup That Never Empties
Another?
You Should Have Said No
A Hundred Days of Staring
Come and End One
"""
GATES = [level for level, _ in coded("OpeningRules.h", "kHallWaits")]  # where the main hall waits for the campaign

# The daily activeness. A row's number is also the page that its link opens: keep the order. Whoever sees the chests can
# open all six: what a castle of level 1 can do brings enough, and nobody needs a legion for it.
ACTIVENESS = """
# from level | times | points | deed | sign | link | task
1  | 5  | 4  | levy     | warn_levy    | Levy        | Levy silver from your city
5  | 1  | 5  | force    | warn_levy    | Levy        | Levy by force
1  | 10 | 3  | win      | art_5        | Campaign    | Win a campaign battle
1  | 5  | 4  | forge    | warn_better  | Strengthen  | Strengthen equipment
15 | 3  | 3  | educate  | art_9        | Educate     | Educate a hero
11 | 2  | 4  | farm     | art_2        | Farms       | Occupy a farm
12 | 2  | 3  | trade    | sign_trade   | Granary     | Trade food
1  | 3  | 6  | soldiers | warn_train   | Barracks    | Call up soldiers
20 | 2  | 4  | employ   | warn_appoint | Merchants   | Employ a merchant
13 | 5  | 2  | duel     | warn_war     | Arena       | Fight in the arena
21 | 3  | 3  | invest   | art_1        | World map   | Invest in a city
28 | 2  | 4  | mine     | art_3        | Mine        | Occupy a silver mine
21 | 1  | 5  | salary   | sign_office  | Offices     | Draw your salary
21 | 2  | 5  | attack   | warn_war     | Raid        | Attack a rival lord
34 | 5  | 1  | produce  | art_4        | Workshop    | Produce a ware
34 | 1  | 4  | wares    | sign_gold    | Workshop    | Sell your wares
40 | 3  | 5  | daily    | warn_upgrade | Daily tasks | Finish a daily task
1  | 3  | 12 | gift     | sign_chest   | Gifts       | Open a chest for time in the game
21 | 1  | 5  | donate   | art_6        | Legion      | Give silver to your legion
21 | 1  | 5  | beside   | art_7        | Legion      | Fight in a siege or a team of your legion
10 | 2  | 3  | study    | art_9        | Science     | Raise a science
"""

# The six chests: points, kind of gift and its base. Merit and prestige are taken once a castle level; the fourth
# gives silver: level x level / the first x the second + the third, some three levies, and fewer from level 60 on.
CHESTS = [(20, "jg", 10), (40, "jl", 5), (60, "ww", 4), (80, "sl", [1, 28, 1500]), (100, "jg", 30), (120, "gl", 20)]


def go(word, condition):
    """Where an army is to be beaten, the campaign opens on its map: they are numbered from 1 on."""
    kind, argument = GO[word]
    if word == "campaign":
        argument = int(condition.removeprefix("army ")) // 1000
    return {"openType": kind, "openId": argument}


def pay(level, levies):
    """Silver. Folk houses, clerks and the legion's art make a player's levies richer than the yardstick's."""
    return silver(level, levies * (1 + level / 40))


def worth(level):
    """Levies for one step of a ladder: from level 20 on each takes longer."""
    return 1.2 + 0.05 * min(25, max(0, level - 20))


def targets():
    for id_, short, title, condition, level, levies, where, text in lines(TARGETS):
        reward = pay(int(level), float(levies))
        yield {
            "id": int(id_), "name": f"{short}  {reward:,} silver", "title": title, "description": text,
            "condition": condition, "rewardSilver": reward, **go(where, condition),
        }


def quest(id_, title, appears, condition, level, levies, gold, where, text, after=0):
    return {
        "id": id_, "name": title, "explain": text, "type": 0, "precondition": after, "description": text,
        "condition1": condition, "condition2": appears, "rewardSilver": pay(level, levies), "rewardGlod": gold,
        **go(where, condition),
    }


def quests():
    for id_, title, appears, condition, level, levies, gold, where, text in lines(QUESTS):
        yield quest(int(id_), title, appears, condition, int(level), float(levies), int(gold), where, text)
    ranks = [name for name, _ in lines(OFFICES)]
    for row in lines(LADDERS):
        if len(row) == 5:
            first, condition, gold, where, text = row
            id_ = int(first)
            continue
        number, level, title = row
        appears = max([int(level) * 5 // 6, int(level) - 8] + [gate + 1 for gate in GATES if gate < int(number)])
        words = text.replace("*", number).replace("$", ranks[int(number)] if "$" in text else "")
        yield quest(id_, title, f"level {appears}", condition.replace("*", number), int(level), worth(int(level)), int(gold), where,
                    words, after=id_ - 1 if id_ > int(first) else 0)
        id_ += 1
    for map_, (design, title) in enumerate(zip(maps(), CHAPTERS.strip().splitlines())):
        final = design["armies"][-2]
        is_long = map_ > 1 and len(design["armies"]) > ARMIES_OF_A_QUEST + 1  # the first two are won in a day
        appears = f"army {final - ARMIES_OF_A_QUEST + 1}" if is_long else f"step {1000 * map_}"
        yield quest(CAMPAIGN_QUESTS + map_, title, appears, f"army {final}",
                    design["levels"][1], 2 if map_ < 2 else 3, 10, "campaign",
                    f"Win the campaign map \"{design['name']}\" and beat its master.",
                    after=CAMPAIGN_QUESTS + map_ - 1 if map_ else 0)


def activeness():
    for level, times, points, deed, sign, link, task in lines(ACTIVENESS):
        yield {
            "condition": task, "requireLevel": int(level), "maxComplete": int(times), "perActive": int(points),
            "totalActive": int(times) * int(points), "description": task, "linkName": link,
            "deed": deed, "sign": sign + ".png",
        }


def main():
    chain = list(targets())
    table("quests", "main_target.json", chain)
    table("quests", "main_target_index.json", [target["id"] for target in chain])
    table("quests", "mainQuest.json", list(quests()))
    table("quests", "active.json", list(activeness()))
    table("quests", "activeReward.json", [
        {"requireActive": points, "rewardType": kind, "rewardValue": base} for points, kind, base in CHESTS])


if __name__ == "__main__":
    main()
