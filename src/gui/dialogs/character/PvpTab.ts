import '#src/gamedata/combat/PvpProfile';
import { skillRow } from '#src/gamedata/skills/skillRows';
import type { LearnedSkill } from '#src/gamedata/skills/types';
import { SKILL_TABLE } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { block, span } from '#src/platform/markup';
import type { Dialog } from '../../widgets/Dialog';
import type { CharacterStat } from './CharacterStat';
import { _pvpEntries, type PvpEntry, type PvpView } from './pvpEntries';

/** The rows of one tab, by their keys. */
export type StatRows = ReadonlyMap<string, CharacterStat>;

/** These wait for the server's numbers. */
const PVP_CHANGED: ReadonlySet<string> = new Set([
  'attack',
  'critical',
  'magicAttack',
  'attackSpeed',
  'pvpOffense',
  'defense',
  'magicDefense',
  'dodge',
  'criticalDefense',
  'pvpDefense',
]);
const UNEXPLAINED: ReadonlySet<string> = new Set(['blockMagical', 'pvmDefense']);
/** Milliseconds between two requests that the player didn't ask for. */
const PVP_ASK_INTERVAL = 2000;

/** The formulas of damage. A miss of an outright skill deals nothing, where others graze. */
const DAMAGE_FORMULAS: Readonly<Record<number, { magic: boolean; outright: boolean }>> = {
  1: { magic: false, outright: false },
  2: { magic: true, outright: false },
  3: { magic: false, outright: true },
  4: { magic: true, outright: true },
};

/** The sheet's second tab: each row of the first against another player, and a note that explains one of them. */
export class PvpTab {
  readonly #sheet: Dialog;
  readonly #base: StatRows;
  readonly #rows: StatRows;
  readonly #marks = new Map<string, HTMLElement>();
  readonly #note: HTMLElement;
  #askedAt = Number.NEGATIVE_INFINITY;
  #openKey: string | null = null;
  #view: PvpView | null = null;
  #entries: Record<string, PvpEntry | undefined> = {};

  constructor(sheet: Dialog, base: StatRows, rows: StatRows) {
    this.#sheet = sheet;
    this.#base = base;
    this.#rows = rows;
    this.#note = sheet.find('.pvp-note');
    for (const [key, row] of rows) if (!UNEXPLAINED.has(key)) this.#addMark(key, row);
    // It outlives a logout, with the numbers of another character.
    PvpProfile.reset();
  }

  /** Gear, buffs and levels move numbers that only the server knows. */
  _askPvp(force: boolean): void {
    const now = performance.now();
    if (!netGame || this.#sheet._element.hidden || (!force && now - this.#askedAt < PVP_ASK_INTERVAL)) return;
    this.#askedAt = now;
    netGame.pvpProfileRequest();
  }

  /** After the first tab, whose texts it copies. */
  _updatePvp(skills: readonly LearnedSkill[]): void {
    const view = PvpProfile.view(_pvpBestSkill(skills));
    if (view) this.#showClassRow(view);
    this.#view = view;
    this.#entries = view?.d.enabled ? _pvpEntries(view, Number.parseFloat(this.#base.get('attackSpeed')!.text())) : {};
    for (const [key, row] of this.#rows) {
      const base = this.#base.get(key)!;
      row.visible(!base._element.hidden);
      row.value(this.#entries[key]?.value ?? (!view && PVP_CHANGED.has(key) ? '...' : base.text()));
    }
    this._renderPvpHelp();
  }

  _togglePvpHelp(key: string): void {
    this.#openKey = key === this.#openKey ? null : key;
    for (const [each, mark] of this.#marks) mark.classList.toggle('active', each === this.#openKey);
    this._renderPvpHelp();
    ui.clampDialogToViewport(this.#sheet);
    this.#note.scrollIntoView({ block: 'nearest' });
  }

  _closePvpHelp(): void {
    if (this.#openKey) this._togglePvpHelp(this.#openKey);
  }

  _renderPvpHelp(): void {
    const key = this.#openKey;
    this.#note.hidden = !key;
    if (!key) {
      this.#note.replaceChildren();
      return;
    }
    const title = block('title', this.#base.get(key)!.name.textContent, ' ', span('', 'in PvP'));
    const { text, working = [] } = this.#entries[key] ?? {
      text: this.#view
        ? 'PvP rules are off on this server, so this works exactly as in Base.'
        : 'Loading your PvP numbers...',
    };
    this.#note.replaceChildren(title, block('', text), ...working.map((line) => block('working', line)));
  }

  /** Two rows of the first tab are the profile's. */
  #showClassRow({ d, className, global }: PvpView): void {
    const [offence, defence] = [this.#base.get('pvpOffense')!, this.#base.get('pvpDefense')!];
    const rest = `% damage in PvP (before the x${global.toFixed(2)} every PvP hit takes). See the PVP tab for the working.`;
    offence.value(d.enabled ? d.classDealtPct : 100);
    defence.value(d.enabled ? 100 - d.classTakenPct : 0);
    offence.describe(d.enabled ? `${className} deals ${d.classDealtPct}${rest}` : '');
    defence.describe(d.enabled ? `${className} takes ${d.classTakenPct}${rest}` : '');
  }

  /** A label that wraps takes its "?" along with its last word. */
  #addMark(key: string, { name }: CharacterStat): void {
    const mark = span('help', '?');
    mark.title = 'How this works in PvP';
    mark.addEventListener('click', (event) => {
      event.stopPropagation();
      this._togglePvpHelp(key);
    });
    const label = name.textContent;
    const lastWord = label.lastIndexOf(' ') + 1;
    name.replaceChildren(label.slice(0, lastWord), span('last-word', label.slice(lastWord), mark));
    this.#marks.set(key, mark);
  }
}

/** The strongest attack that the character knows, so that the notes speak of a skill that is really cast. */
function _pvpBestSkill(skills: readonly LearnedSkill[]): Parameters<typeof PvpProfile.view>[0] {
  let best: ReturnType<typeof _pvpBestSkill>;
  for (const { skillIdx } of skills) {
    const row = skillRow(skillIdx);
    if (!row) continue;
    const { [SKILL_TABLE.FORMULA]: formula, [SKILL_TABLE.ATTACK_POWER]: power } = cellNumbers(row);
    if (!DAMAGE_FORMULAS[formula] || (best && power <= best.power)) continue;
    best = { name: GDM.getNow('skill_data').getName(skillIdx), power, ...DAMAGE_FORMULAS[formula] };
  }
  return best;
}
