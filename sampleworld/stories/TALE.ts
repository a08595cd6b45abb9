/*
 * Tells one story in six quests, as plain data in the order in which they are played. The giver of
 * each quest is the one with whom the quest before it ended; where no taker is named, the next
 * quest starts with the same giver. The texts lean on that order: the rudder lost in the second
 * quest is the reason not to wait for the ferry in the last. `offer` and `end` hold three lines
 * each, of which the first and third are the player's and the second is the other person's.
 * Numbers in the texts repeat those in the goals, so both must change together.
 */
import { ITEMTYPE } from '#src/constants/items';
import { KEEPSAKE, type Quest, WHO } from './types';

/**
 * The six quests share this title, so a change here renames the whole tale. What tells them apart
 * is `id`, `part` and `key`: `id` counts from 1 and `part` from 0, so the quest with the id 4 is
 * part 3. A quest put in between would shift the parts after it, and its giver and taker would
 * have to fit the people on either side.
 */
const name = 'A Light for the Ferry';

/** From Willowmere through Amberholt to the Gull Steps, and home again. */
// biome-ignore format: each quest begins with a line that names it
export const TALE: readonly Quest[] = [
  {
    id: 1, part: 0, key: 'letter', name, giver: WHO.ONDRA, taker: WHO.MARIN,
    story:
      'The light on the Gull Steps has sunk to a sulk. Ondra has written to its keeper, for the first time in forty years.',
    aim: 'The letter for Marin',
    task: 'Bring it to her at the landing.',
    goal: { kind: 'bring', keepsake: KEEPSAKE.LETTER },
    reward: { exp: 30, money: 50 },
    offer: [
      'You keep looking at the lake.',
      'At the light on the Gull Steps. It has been dim for nine nights, and no ferry runs without it.{br}I have written to its keeper. It is a short letter; I crossed out most of it. Take it to Marin, would you?',
      'I will take it, and not even shake it.',
    ],
    reminder: 'Marin is at the landing. Walk downhill until your feet are wet, then one step back.',
    end: [
      'A letter from Ondra, for the Gull Steps.',
      'To Ansel? From Ondra? Well, sink me.{br}She wants it ferried to the man whose light I need to ferry it. Did she mention how?',
      'She did not.',
    ],
  },
  {
    id: 2, part: 1, key: 'ropes', name, giver: WHO.MARIN,
    story: 'Marin would try the crossing by day, if the hoppers had left her a rope.',
    aim: 'Five Reed Hoppers fewer',
    task: 'Beat them in the meadow west of the square, then tell Marin.',
    goal: { kind: 'beat', npcNo: WHO.HOPPER, count: 5 },
    // With the letter and five hoppers, enough for the second level.
    reward: { exp: 100, item: [ITEMTYPE.USE, 1, 5] },
    offer: [
      'Could we not cross by day?',
      'We could, if I had ropes. The hoppers have eaten them, and now they are looking at the boat.{br}Thin them out. Five should make the point.',
      'I will make the point.',
    ],
    reminder: 'In the meadow north of here, west of the square. Green, so high, no conscience.',
    end: [
      'The hoppers have seen reason.',
      'Good work. And while you were at it, they ate the rudder.{br}Here, have some water. You are going to be walking.',
      'Of course I am.',
    ],
  },
  {
    id: 3, part: 2, key: 'tree', name, giver: WHO.MARIN, taker: WHO.HESPER,
    story: 'There is an old way to the Gull Steps, through Amberholt. Who takes it greets the oldest tree first.',
    task: 'Follow the lamps east to the gatehouse, into Amberholt. Greet the great tree there, then find Hesper at her camp.',
    goal: { kind: 'find', spot: { zoneNo: 5, x: 5264, y: 5330, radius: 16 }, keepsake: KEEPSAKE.REGARDS },
    reward: { exp: 150, money: 120 },
    offer: [
      'Is there a way on foot?',
      'Follow the lamps along the east road, and go through the gatehouse into Amberholt. Ask for Hesper, who burns charcoal there.{br}But greet the great tree first. She will not speak to anybody who has not. It is the one that makes the others look like parsley.',
      'Tree first, then Hesper.',
    ],
    reminder: 'The road goes east, and so do you. Behind the gatehouse it is autumn; that is how you will know.',
    end: [
      'The great tree sends its regards.',
      "It does not, it has not said a word since spring. But you went, and that is manners.{br}Ansel's lamp, is it? I thought the nights had got roomy.",
      'So you know about it.',
    ],
  },
  {
    id: 4, part: 3, key: 'glowcap', name, giver: WHO.HESPER, taker: WHO.ANSEL,
    story: 'The lamp on the Gull Steps burns no oil. It burns a glowcap, and those are given, never picked.',
    aim: 'A glowcap for Ansel',
    task: "Ask the mushroom in the ring of stones for one, and take it through Amberholt's east gate to the Gull Steps.",
    goal: {
      kind: 'ask',
      spot: { zoneNo: 5, x: 5378, y: 5348, radius: 12 },
      speaker: 'mushroom',
      keepsake: KEEPSAKE.GLOWCAP,
    },
    reward: { exp: 260, money: 150 },
    offer: [
      'What does the lamp need?',
      'A fresh glowcap. One lasts forty years, and Ondra always was the one who fetched it.{br}Cross the bridge, step into the ring of stones and wait to be spoken to. Say please. The last one who did not is the stone that is lying down.',
      'I will say please.',
    ],
    reminder: 'Over the bridge, into the ring. Then on through the east gate, and up to the light.',
    end: [
      'I bring a glowcap. And a letter.',
      'A glowcap! And... her handwriting. Put that one on the step, I will get to it.{br}There. It burns. It would even be seen, if the lamp still had its prisms.',
      'If it still had its what?',
    ],
  },
  {
    id: 5, part: 4, key: 'prisms', name, giver: WHO.ANSEL,
    story: "Ansel put the lamp's prisms out to dry. The crabs have never looked so well.",
    aim: 'Three prisms for Ansel',
    task: 'Take them back from the Silt Crabs behind the lighthouse.',
    goal: { kind: 'beat', npcNo: WHO.CRAB, count: 3, keepsake: KEEPSAKE.PRISM },
    reward: { exp: 320, item: [ITEMTYPE.HELMET, 2, 1] },
    offer: [
      'Where are the prisms?',
      'I washed them and put them out to dry, and now the crabs behind the tower are wearing them.{br}I need three. Take your time. I have some reading to avoid.',
      'Three prisms, less the crabs.',
    ],
    reminder: 'Behind the tower. You cannot miss them, they make rainbows.',
    end: [
      'Three prisms, hardly pinched.',
      'Look at that. They will see it in Willowmere.{br}I read the letter. It is all crossed out but for “You were right about the pie.” Forty years, <NAME>.',
      'It must have been some pie.',
    ],
  },
  {
    id: 6, part: 5, key: 'answer', name, giver: WHO.ANSEL, taker: WHO.ONDRA,
    story: 'The light is back. Ansel has answered his sister, and it took him only four sheets to get to one line.',
    aim: "Ansel's answer for Ondra",
    task: 'Bring it home: through the gate below the steps, across Amberholt, and out by its west gate.',
    goal: { kind: 'bring', keepsake: KEEPSAKE.ANSWER },
    reward: { exp: 500, money: 500, item: [ITEMTYPE.JEWEL, 2, 1] },
    offer: [
      'Will you answer her?',
      'She is my sister. I have had the answer ready for thirty-nine years, I was only waiting to be asked.{br}Take it to her. No, do not wait for the ferry. I hear it has no rudder.',
      'I know the way.',
    ],
    reminder: 'Down the steps, through the wood, and do not let her see you smile.',
    end: [
      'An answer from your brother.',
      "“No, I was not. Come on Sunday.” The old fool.{br}Take this, it was our mother's. And look at the lake tonight, <NAME>. That is your doing.",
      'Enjoy the pie, Elder.',
    ],
  },
];
