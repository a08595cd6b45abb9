/*
 * Builds the full description of a page from its number, a notice and the waiting flag. Defaults
 * come first, the words for the page replace what they name, and the two flags are set last. Quest
 * state and numbers are read afresh on each call and nothing is kept, so drawing the same page
 * again after a kill shows the new count.
 */
import { HALLOWEEN } from '../../gamedata/seasons/SEASON_EVENTS';
import { counted } from '../../util/text/counted';

export const PAGE = { WAIT: 0, STORY: 1, QUIET: 3, HUNTING: 4, READY: 5, THANKS: 6, NOTICE: 7 } as const;
/**
 * The ids travel on the buttons and come back through `pickOption` of the talk.
 */
export const OPT = { LEAVE: 0, ACCEPT: 2, REPORT: 3, AGAIN: 4 } as const;

/**
 * The index is the number, so `Zero` must stay first, with no space before it: a leading blank
 * would add an empty entry and shift each word by one.
 */
const NUMBER_WORDS = `Zero One Two Three Four Five Six Seven Eight Nine Ten
  Eleven Twelve Thirteen Fourteen Fifteen Sixteen Seventeen Eighteen Nineteen Twenty`.split(/\s+/);

export interface OutbreakPage {
  paragraphs: string[];
  /**
   * Null on pages that show no count.
   */
  progress: { kills: number; need: number } | null;
  note: string;
  noteKind: '' | 'done';
  buttons: { id: number; label: string; primary?: boolean }[];
  /** A request is out: the buttons take no press. */
  busy: boolean;
  /** It stands in for the first answer. */
  wait: boolean;
}

const leave = (label: string) => ({ id: OPT.LEAVE, label });

/** What Vodu says on a page, by the quest as it stands. */
export function outbreakPage(page: number, notice: string, isWaiting: boolean): OutbreakPage {
  const wait = page === PAGE.WAIT;
  const blank = { progress: null, note: '', noteKind: '' as const, buttons: [leave('Close')] };
  // The order of the spreads matters: a page that names no `buttons` keeps the Close button, and
  // one that names no `paragraphs` shows the notice. The first page is never busy, even though a
  // request is out.
  return { ...blank, paragraphs: [notice], ...wordsOf(page), busy: isWaiting && !wait, wait };
}

function wordsOf(page: number): Partial<OutbreakPage> {
  const quest = SeasonEvent.quest(HALLOWEEN);
  // Read before the switch, so the quest's numbers must exist for every page, a plain notice
  // included; otherwise this throws.
  const { need, reward } = SeasonEvent.questNumbers(HALLOWEEN)!;
  const progress = { kills: quest?.kills ?? 0, need };
  // A need of 10 gives `Ten`, lowered to `ten` inside a sentence. A need of 25 is past the list
  // and gives `25`.
  const count = NUMBER_WORDS[need] ?? String(need);
  const points = counted(reward, 'Halloween Point');
  switch (page) {
    case PAGE.WAIT:
      return { paragraphs: ['Vodu looks up from a pile of scribbled notes...'], buttons: [] };
    case PAGE.STORY:
      return {
        paragraphs: [
          'Three nights ago the bells of Diduz rang, and nobody was at the ropes. By morning the infirmary beds were empty, and there were wet footprints all down the stairs.',
          'I followed them here. They belong to people I saw buried. Spells slide off them like rain; only an honest blow lays them down again.',
          `I have notes to take, and you have arms. Put ${count.toLowerCase()} of them back to rest, will you?`,
        ],
        note: `Defeat ${need} Zombies in ${SeasonEvent.questMapName(HALLOWEEN)}, then report back to Vodu for ${points}. Only those on this quest can fight the Zombies. Take it again as soon as you are paid — there is no limit.`,
        buttons: [{ id: OPT.ACCEPT, label: "I'll put them down", primary: true }, leave('Not now')],
      };
    case PAGE.QUIET:
      return {
        paragraphs: [
          'The streets of Diduz are quiet... for now.',
          'The bells have not rung since, and the infirmary lamps have gone dark. But I have seen this before. The dead never stay buried for long.',
        ],
        note: 'The outbreak is quiet right now — come back when the Zombies return.',
        buttons: [leave('Leave')],
      };
    case PAGE.HUNTING:
      // The quest is still active but the outbreak pauses. The count stays visible, and the Close
      // button comes from the defaults because no buttons are named.
      if (quest && !quest.running) {
        const paragraphs = [
          'The Zombies have gone quiet for now... but they will be back.',
          'I have kept your count. Finish the job when they return.',
        ];
        return { paragraphs, progress };
      }
      return {
        paragraphs: [
          `They are still out there, roaming the streets of Diduz. Come back to me once all ${count.toLowerCase()} are down.`,
          'Remember — skills will not touch them. Strike them yourself.',
        ],
        progress,
        buttons: [{ ...leave('Back to the hunt'), primary: true }],
      };
    case PAGE.READY:
      return {
        paragraphs: ["You're back! Have you dealt with them?"],
        progress,
        buttons: [{ id: OPT.REPORT, label: `Report: ${need} Zombies defeated`, primary: true }, leave('Not yet')],
      };
    // Accepting again is offered only while the outbreak runs; otherwise the spread of an empty
    // list adds nothing and Close stands alone.
    case PAGE.THANKS:
      return {
        paragraphs: [
          `You did it! ${count} Zombies have been eliminated!`,
          "But don't celebrate yet... more of them are appearing across Diduz.",
          `Take ${reward === 1 ? 'this Halloween Point' : `these ${points}`} as a reward for helping us contain the outbreak.`,
          "We'll need your help again soon... 🎃",
        ],
        note: `Quest complete: +${points}`,
        noteKind: 'done',
        buttons: [...(quest?.running ? [{ id: OPT.AGAIN, label: 'Accept again', primary: true }] : []), leave('Close')],
      };
    // NOTICE lands here: the empty object overrides nothing, so the notice becomes the only
    // paragraph.
    default:
      return {};
  }
}
