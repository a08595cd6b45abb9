import { CLAN_OWNER_TALK } from './clanGrades';
import { fire, service } from './listings';
import { type Talk, WHO } from './types';

/** What people say when there is no business, by the name of their talk's file. Their quests are added to it. */
export const SMALL_TALK: Readonly<Record<string, { npcNo?: number; talk: Talk }>> = {
  ELDER: {
    npcNo: WHO.ONDRA,
    talk: {
      start: {
        says: 'Ah, <NAME>. Sit, if the bench will have you. Willowmere is small, but the lake is not.',
        replies: [['What is out there?', 'lake'], ['Who should I meet?', 'people'], ['I will look around.']],
      },
      lake: {
        says: 'Reeds, herons, and the old abbey. Its cellars drowned before I was born: Divid Uzodu, or Diduz if you are in a hurry. Some nights there is light in them.',
        replies: [['Light?', 'light'], ['I see. Thank you.']],
      },
      light: {
        says: 'Moths, my grandson says. Moths do not ring bells, say I.',
        replies: [['Let us talk about something else.', 'start'], ['Good night, Elder.']],
      },
      people: {
        says: 'Bram mends what you break. Piet sells what you forget. And Marin at the landing knows everything first.',
        replies: [['Thank you, Elder.']],
      },
    },
  },
  FERRYWOMAN: {
    npcNo: WHO.MARIN,
    talk: {
      start: {
        says: 'No crossing today. The wind has opinions.',
        replies: [['When will it turn?', 'wind'], ['Then I will walk.']],
      },
      wind: { says: 'When it is done being right. Help yourself to tea.', replies: [['Thank you, Marin.']] },
    },
  },
  GROCER: {
    npcNo: WHO.PIET,
    talk: {
      start: {
        says: 'Flasks, tea, smoked eel! The eel looks at you? That is how you know it is fresh.',
        replies: [{ text: 'Show me what you have.', does: service('GF_openStore') }, ['I will think about the eel.']],
      },
    },
  },
  CHILD: {
    npcNo: WHO.TILDA,
    talk: {
      start: { says: 'Shh! You are scaring them.', replies: [['Whom?', 'fish'], ['(Tiptoe away.)']] },
      fish: { says: 'The fish. And now also me. You are very tall.', replies: [['Sorry.']] },
    },
  },
  SMITH: {
    npcNo: WHO.BRAM,
    talk: {
      start: {
        says: 'If it is bent, leave it here. If it is broken, leave it here and apologise to it.',
        replies: [
          { text: 'It is only a little bent.', does: service('GF_repair') },
          { text: 'It is straight. Can it be better?', does: service('GF_openUpgrade') },
          ['I will be careful.'],
        ],
      },
    },
  },
  KEEPER: {
    npcNo: WHO.PELL,
    talk: {
      start: {
        says: 'Every chest has its name on it, dear. Do not ask whose is the one that hums.',
        replies: [
          { text: 'Mine, please. The quiet one.', does: service('GF_openBank') },
          { text: 'Has a parcel come for me?', does: service('GF_openDeliveryStore') },
          ['I was about to.'],
          ['Of course not.'],
        ],
      },
    },
  },
  BURNER: {
    npcNo: WHO.HESPER,
    talk: {
      start: {
        says: 'Mind the smoke. It follows whoever thinks they are standing upwind.',
        replies: [['Is it always autumn here?', 'autumn'], ['I will stand somewhere else.']],
      },
      autumn: {
        says: 'The wood tried the other seasons and did not care for them.',
        replies: [['One more thing.', 'start'], ['Nor do I, much.']],
      },
    },
  },
  LIGHTKEEPER: {
    npcNo: WHO.ANSEL,
    talk: {
      start: {
        says: 'A visitor! Or a very large gull. Either way, wipe your feet.',
        replies: [['Is it not lonely up here?', 'lonely'], ['(Wipe your feet and go.)']],
      },
      lonely: {
        says: 'Not at all. I win every argument, and some of them twice.',
        replies: [['One more thing.', 'start'], ['I will leave you to it.']],
      },
    },
  },
  REGISTRAR: { talk: CLAN_OWNER_TALK },
  // The mushroom in the ring of stones: the client knows its file by this name.
  Object002: {
    talk: {
      start: {
        says: 'You are standing on me. No, that is also me. It is me all the way to the bridge.',
        replies: [
          ['Give me a glowcap.', 'rude'],
          { text: 'May I have a glowcap, please?', next: 'given', does: fire('glowcap-please') },
        ],
      },
      rude: { says: 'There is room in this ring for a tenth stone.', replies: [['Let me start again.', 'start']] },
      given: {
        says: 'Please! Forty years since I heard that. Take the little one, it has always wanted to see the lake.',
        replies: [['Thank you. All of you.']],
      },
    },
  },
};
