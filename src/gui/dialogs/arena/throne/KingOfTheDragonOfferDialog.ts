/*
 * Runs the menu at which a player registers for a match, asks about the queue, watches or reads
 * the rules. Each page is put up by #showPage(), which fills the list and #actions together, and a
 * click on a row runs the action at the same index. Requests go out through netGame, and the
 * window itself does not wait for them: the status line is rewritten when the model reports
 * queue_changed.
 */
import '../../quests/npcmenu.css';
import './kotdwindows.css';
import { SND } from '#src/audio/SND';
import { CATEGORY_FFA, categoryFighters, categoryName, EVENT_NAME, isSecondJob } from '#src/gamedata/arena/throneTexts';
import type { Placed } from '#src/gui/npcRange';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import type { MenuAction } from '../../quests/NpcMenuDialog';
import { kotdQueueLine } from './kotdLines';

ui.loadTemplateFile('kotdoffer');

const INTRO =
  'Four warriors, one throne. Hold the circle in the heart of the Dragon Arena, and be crowned Dragon King.';
const RULES = [
  'Four warriors fight, each against all.',
  'Stand alone in the glowing circle to become the Dragon King, who earns a point every second.',
  'With two or more inside nobody scores. Leave the circle or fall, and the throne is lost.',
  'The first to reach the winning score wins, or the leader when time runs out. A tie goes to Sudden Death.',
  'The fallen rise again at their tower.',
].join(' ');

/** What the Dragon Egg Master offers of the match: its queues, its seats and its rules. */
export class KingOfTheDragonOfferDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #list = ui.list(this, '.actions')!;
  #actions: MenuAction[] = [];

  constructor(npc?: Placed | null) {
    super('kotdoffer');
    const status = this.find('.status');
    // Goes by the row, not by the printed number: on the main page, Close is labelled 0 but is row
    // 5.
    this.#list.on('itemclicked', (row) => this.#actions[row]?.action());
    this.listen(KingOfTheDragon, 'queue_changed', () => status.replaceChildren(kotdQueueLine()));
    this.stayNear(npc);
    this.#showMain();
    this.center();
    // Asked after the listener is in place, so that the status line can show what the answer
    // changes.
    netGame?.kotdQueueAsk();
  }

  #showMain(): void {
    const clicking = (action: () => void) => () => {
      ui.playSound(SND.BUTTON_CLICK);
      action();
    };
    this.#showPage(INTRO, { label: 'Close', action: () => this.close() }, [
      { label: 'Register for PvP', action: clicking(() => this.#showCategories()) },
      { label: 'Cancel Registration', action: () => netGame?.kotdCancel() },
      { label: 'Check Queue Status', action: () => netGame?.kotdQueueAsk() },
      { label: 'Watch a Match', action: clicking(() => ui.kotdWatchList()) },
      { label: 'How to Play', action: () => ui.messageBox(RULES, ['OK']) },
    ]);
  }

  #showCategories(): void {
    const back = { label: 'Back', action: () => this.#showMain() };
    // A problem comes first and leaves only the way back; without one, a second job gets two
    // queues to choose from, and any other job is shown Free for All alone.
    const problem = KingOfTheDragon.fighterProblem();
    const job = MC?.job ?? 0;
    const forAll = { label: 'Free for All (any second job)', action: () => register(CATEGORY_FFA) };
    if (problem) this.#showPage(`${problem} Anyone may still watch a match.`, back, []);
    else if (isSecondJob(job)) {
      const [bracket, fighters] = [categoryName(job), categoryFighters(job)];
      const intro = `Choose your category. Free for All takes any second job; the ${bracket} is ${fighters} only. Each has its own queue.`;
      // The bracket's category number is the job itself.
      this.#showPage(intro, back, [forAll, { label: `${bracket} (${fighters} only)`, action: () => register(job) }]);
    } else {
      this.#showPage(`Choose your category. ${EVENT_NAME} is for second jobs; Free for All takes any of them.`, back, [
        forAll,
      ]);
    }
  }

  #showPage(intro: string, wayOut: MenuAction, options: MenuAction[]): void {
    this.write('.intro', intro);
    // wayOut goes last here and in the list below; the two must keep the same order, or a click
    // would run another row's action.
    this.#actions = [...options, wayOut];
    this.#list.clear();
    for (const [i, { label }] of options.entries()) this.#list.addText(`${i + 1}. ${label}`);
    this.#list.addText(`0. ${wayOut.label}`);
  }
}

function register(category: number): void {
  // A true answer from refuseEvent stops the request; netGame may also be missing, and then
  // nothing is sent.
  if (!DualClient.refuseEvent(EVENT_NAME)) netGame?.kotdRegister(category);
}

declare global {
  interface UI {
    KingOfTheDragonOfferDialog: typeof KingOfTheDragonOfferDialog;
    kingOfTheDragonOffer: (npc?: Placed | null) => KingOfTheDragonOfferDialog;
  }
}
ui.KingOfTheDragonOfferDialog = KingOfTheDragonOfferDialog;
ui.kingOfTheDragonOffer = (npc) => closeWithZone(ui.openAnew(KingOfTheDragonOfferDialog, npc));
