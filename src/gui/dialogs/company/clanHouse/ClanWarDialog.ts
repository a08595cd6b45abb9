/*
 * Shows the running clan war as a list of clans with their remaining crystals, and sends a raid on
 * one of them. The shared ClanWar object holds the state; the window asks it for a fresh one on
 * opening and after each refusal, and repaints when 'state' is reported. A separate timer rewrites
 * only the remaining time, so the rows and their buttons aren't rebuilt each second. The hint line
 * serves both as advice and as the place for refusals.
 */
import './clanwar.css';
import { SND } from '#src/audio/SND';
import { CRYSTALS_PER_HOUSE } from '#src/gamedata/company/clan/clanRules';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import type { WarringClan } from '#src/net/packets/game/company/clanHouse';
import { span } from '#src/platform/markup';
import { formatClock } from '#src/util/text/formatClock';

ui.loadTemplateFile('clanwar');

const TICK_MS = 1000;

/**
 * Keyed by the reason number that comes with 'denied'; a number that isn't listed gets a general
 * sentence.
 */
const DENY_TEXT: Readonly<Record<number, string>> = {
  1: 'No Clan War is running right now.',
  2: 'You must be in a clan to take part.',
  3: 'Your clan does not own a clan house, so it is not in this war.',
  4: 'That clan is not in this war.',
  5: 'That is your own clan house -- use the front door in Diduz.',
  6: 'That clan has already lost all four of its crystals.',
  7: 'That clan house could not be reached right now.',
};

/** The war manager's board: how many crystals each clan has left, and the way into its house. */
export class ClanWarDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #status = ui.label(this, '.war-status')!;
  readonly #list = ui.list(this, '.clans')!;
  readonly #hint = ui.label(this, '.hint')!;

  constructor() {
    super('clanwar');
    ui.button(this, '.dismiss')!.on('clicked', () => this.close());
    this.listen(ClanWar, 'state', () => this.#paint());
    this.listen(ClanWar, 'denied', (reason) => this.#denied(reason));
    this.every(TICK_MS, () => this.#countDown());
    // The listeners are attached before this request, so its answer finds them in place.
    ClanWar.requestState();
    this.#paint();
    this.center();
    this.stayNearServiceNpc();
  }

  /** A refusal mostly means that the board is out of date. */
  #denied(reason: number): void {
    const text = DENY_TEXT[reason] ?? 'The Clan War Manager refused that.';
    this.#hint.text(text);
    // The fresh state writes over the hint before anybody could read it.
    GCM.system(text);
    ClanWar.requestState();
  }

  #paint(): void {
    this.#list.clear();
    // No state at all reads the same as a war that isn't active, so the window has something to
    // show before the first answer.
    if (!ClanWar.state?.active) {
      this.#status.text('No Clan War is running.');
      this.#hint.text(
        'The war opens every Sunday at 10:00 PM server time. Every clan that owns a clan house is entered automatically.',
      );
      return;
    }
    const { clans } = ClanWar.state;
    // Stays undefined both for a player without a clan and for a clan that isn't entered;
    // adviceFor tells the two apart.
    const own = MC?.clan.exists ? clans.find(({ clanId }) => clanId === MC!.clan.id) : undefined;
    // `own` was found in this same array, so comparing the objects is enough to mark its row.
    for (const clan of clans) this.#addRow(clan, clan === own);
    this.#hint.text(clans.length === 0 ? 'No clans are entered in this war.' : adviceFor(own));
    // Writes the remaining time at once, which would otherwise appear only with the next tick.
    this.#countDown();
  }

  #addRow({ clanId, name, crystals }: WarringClan, isOwn: boolean): void {
    const row = this.#list.append(ui.listitem());
    row._element.classList.toggle('own', isOwn);
    row._element.classList.toggle('wiped', crystals === 0);
    row._element.append(
      span('name', name, isOwn && ' (your clan)'),
      span('crystals', crystals === 0 ? 'wiped out' : `${crystals} / ${CRYSTALS_PER_HOUSE} crystals`),
    );
    // The player's own clan and a clan without crystals get no button, which matches refusals 5
    // and 6.
    if (isOwn || crystals === 0) return;
    const raid = ui.button('.danger');
    raid.text('Raid');
    raid.on('clicked', () => {
      // Takes away an earlier refusal, so that one shown after this press belongs to it.
      this.#hint.text('');
      ClanWar.raid(clanId);
    });
    row.append(raid);
  }

  #countDown(): void {
    if (!ClanWar.state?.active) return;
    // The end is in milliseconds and is rounded to the nearest second: 90,400 ms left count as 90,
    // and 90,600 as 91.
    const seconds = Math.round((ClanWar.state.endsAt - Date.now()) / 1000);
    this.#status.text(`Clan War in progress -- ${formatClock(seconds)} remaining`);
  }
}

function adviceFor(own: WarringClan | undefined): string {
  // Has to come before the test of `own`, which is undefined here as well and would blame a
  // missing clan house.
  if (!MC?.clan.exists) return 'You are not in a clan, so you cannot raid. You can still watch the board.';
  if (!own) return 'Your clan does not own a clan house, so it is not in this war -- and cannot raid one either.';
  return "Break all four crystals in one enemy house to win the war. You cannot damage your own clan's crystals.";
}

declare global {
  interface UI {
    ClanWarDialog: typeof ClanWarDialog;
    clanWarDialog: () => ClanWarDialog;
  }
}
ui.ClanWarDialog = ClanWarDialog;
ui.clanWarDialog = () => {
  // A board that is already open is shown again and asks for a fresh state; a new one does that in
  // its constructor.
  const open = ui.findDialog(ClanWarDialog);
  if (!open) return closeWithZone(new ClanWarDialog());
  open.show();
  ClanWar.requestState();
  return open;
};
