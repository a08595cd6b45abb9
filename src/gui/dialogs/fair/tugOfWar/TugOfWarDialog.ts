/*
 * Shows a tug match as a banner: phase text, a lane with a marker, both teams' scores, the current
 * modifier and a ticker of pushes. Lasting state is read from the global `TugOfWar` model in
 * `paint`, so the drawing methods can run again at any time and no copy of the match is kept here.
 * Passing events such as a push, a hazard or a result arrive through the listeners and become a
 * ticker line, a jolt or a flash. The overrides run the base class's own step first where they
 * extend it.
 */
import './tugofwar.css';
import type { TugPush } from '#src/gamedata/fair/TugOfWar';
import { boxOf, GAP } from '#src/gui/hud/layout/boxes';
import { CARD } from '#src/gui/hud/layout/landmarks';
import { showSign } from '#src/gui/signs';
import { MODIFIER, TUG_PHASE as PHASE, TUG_TEAM as TEAM, TUG_NEWS } from '#src/net/packets/game/fair/tugOfWar';
import { replayAnimation } from '#src/platform/replayAnimation';
import { FloorBanner, RESULT_HOLD_MS } from '../FloorBanner';
import { compactText, gainerOf, isShortOfTime, ownText, phaseText, pushText, resultText } from './matchTexts';

ui.loadTemplateFile('tugofwar');

/**
 * Maps a phase number to a class made from its name, so PREPARE gives `tow-prepare`. A phase whose
 * number is 0 fails the truth test and gets no accent.
 */
const ACCENTS = Object.fromEntries(
  Object.entries(PHASE).flatMap(([name, phase]) => (phase ? [[phase, `tow-${name.toLowerCase()}`]] : [])),
);
/**
 * Must hold each look that `#jolt` is called with, because only the classes listed here are taken
 * off before the next jolt.
 */
const JOLTS = ['tow-mod-flash', 'tow-slam', 'tow-knockback'];
const MENU_COLUMNS = ['.menu-side', '.menu-rail'];
const CARD_GAP = 4;
/** Percent of the lane: so near an end the marker would cover what is written there. */
const NEAR_END = 35;

/** The match's banner: how it stands can be read from the marker's place on the lane alone. */
export class TugOfWarDialog extends FloorBanner {
  constructor() {
    super('tugofwar', TugOfWar, {
      prefix: 'tow',
      countdown: PHASE.PREPARE,
      fight: PHASE.BATTLE,
      accents: ACCENTS,
      urgentSeconds: 15,
      countLine: 'Get to your side of the boss',
      goLine: 'Push the boss into the enemy goal',
      ticker: { most: 3, lifeMs: 3400, fading: 'tow-tick-out', newest: 'append' },
      join: () => netGame?.towJoin(),
    });
    this.listen(TugOfWar, 'push', (push) => this._onPushTick(push));
    // A swap of sides is spelled out, as players have to move. Another modifier only jolts the
    // banner, and an id without an entry in `MODIFIERS` does nothing.
    this.listen(TugOfWar, 'modifier', ({ modifier }) => {
      if (modifier === MODIFIER.ROLE_SWAP) this.flash('CROSS OVER!', 'Both teams have swapped sides');
      else if (TugOfWar.MODIFIERS[modifier]) this.#jolt('tow-mod-flash');
    });
    // Spectators are not hit, so their banner stays still. A kind other than KNOCKBACK gets the
    // slam.
    this.listen(TugOfWar, 'hazard', ({ kind }) => {
      if (TugOfWar.isParticipant()) this.#jolt(kind === TUG_NEWS.KNOCKBACK ? 'tow-knockback' : 'tow-slam');
    });
    this.listen(TugOfWar, 'result', (result) => {
      const [title, line, look] = resultText(result);
      this.flash(title, line, RESULT_HOLD_MS, look);
    });
    this.start();
  }

  override reposition(): void {
    super.reposition();
    if (this.banner.hidden) return;
    // Runs after the base class has placed the banner, since `#keepOffMenu` measures where it
    // ended up. Portrait and compact landscape layouts keep the base class's place.
    if (ui.isMobileLayout() && !ui.isPortraitLayout() && !ui.isCompactLandscapeLayout()) this.#keepOffMenu();
  }

  protected override paint(): void {
    const [title, detail] = phaseText();
    this.write('.tow-phase', title);
    this.write('.tow-detail', detail);
    this.write('.tow-compact-detail', compactText());
    this._drawLane();
    this._drawScores();
    this._drawModifier();
  }

  protected override canBeUrgent(): boolean {
    return TugOfWar.phase === PHASE.REGISTER || TugOfWar.combatLive();
  }

  protected override _tick(): void {
    super._tick();
    const seconds = TugOfWar.modifierSecondsLeft();
    // At zero the text is emptied, so the strip does not show `0s`.
    this.write('.tow-mod-clock', seconds > 0 ? `${seconds}s` : '');
  }

  protected override _onPhaseChanged(phase: number, previous: number): void {
    super._onPhaseChanged(phase, previous);
    if (phase === PHASE.OVERTIME) this.flash('OVERTIME', 'Support stops counting -- every push is doubled');
  }

  /** Red is on the left, however the lane lies in the world. */
  _drawLane(): void {
    // `position` is red's share of the lane in percent. At 70 the red fill is 70% wide, the blue
    // one 30%, and the lane counts as near blue because 70 is above 100 - 35. At exactly 35 or 65
    // neither near class is set.
    const { position, goalPercent, lastPush } = TugOfWar;
    const widths = {
      'fill-red': position,
      'fill-blue': 100 - position,
      'goal-red': goalPercent,
      'goal-blue': goalPercent,
    };
    // The keys are the ends of class names, so a new key needs an element of that name in the
    // template.
    for (const [part, width] of Object.entries(widths)) this.find(`.tow-${part}`).style.width = `${width}%`;
    const [lane, marker, moved] = [this.find('.tow-lane'), this.find('.tow-marker'), lastPush?.movedCm ?? 0];
    lane.classList.toggle('tow-danger-red', TugOfWar.threatenedTeam() === TEAM.RED);
    lane.classList.toggle('tow-danger-blue', TugOfWar.threatenedTeam() === TEAM.BLUE);
    lane.style.setProperty('--boss', `${position}%`);
    lane.classList.toggle('tow-near-red', position < NEAR_END);
    lane.classList.toggle('tow-near-blue', position > 100 - NEAR_END);
    // Movement above zero is red's gain, the same sign rule as in `gainerOf`. Without a last push
    // `moved` is 0 and both classes come off.
    marker.classList.toggle('tow-moving-red', moved > 0);
    marker.classList.toggle('tow-moving-blue', moved < 0);
    this.write('.tow-end-red', `RED ${Math.round(position)}%`);
    this.write('.tow-end-blue', `${Math.round(100 - position)}% BLUE`);
  }

  _drawScores(): void {
    // The side names both the class and the model's fields: `red` reads `redAlive`, `redCount` and
    // `redScore`. `as const` keeps the literal types that these lookups need.
    for (const side of ['red', 'blue'] as const) {
      const team = side === 'red' ? TEAM.RED : TEAM.BLUE;
      const { name, color } = TugOfWar.teamInfo(team);
      const block = `.tow-team-${side}`;
      this.write(`${block} .tow-team-name`, `${name}  ${TugOfWar[`${side}Alive`]}/${TugOfWar[`${side}Count`]}`);
      this.write(`${block} .tow-team-score`, TugOfWar.formatScore(TugOfWar[`${side}Score`]));
      this.find(block).style.color = color;
      this.find(block).classList.toggle('tow-mine', TugOfWar.yourTeam === team);
    }
    this.write('.tow-you', ownText());
    this._element.classList.toggle('tow-inactive', isShortOfTime());
  }

  _drawModifier(): void {
    const { modifier: id, modifierTeam } = TugOfWar;
    const [modifier, strip] = [TugOfWar.MODIFIERS[id], this.find('.tow-modifier')];
    // An id without an entry hides the strip, and the method must leave before it reads the
    // entry's fields.
    strip.hidden = !modifier;
    if (!modifier) return;
    // These two modifiers concern one team, whose name is added in brackets to the blurb. For
    // others this is false and the blurb stands alone.
    const marked = (id === MODIFIER.WEAK_POINT || id === MODIFIER.PUSH_SHIELD) && TugOfWar.teamInfo(modifierTeam).name;
    strip.style.color = modifier.color;
    showSign(this.find('.tow-mod-glyph'), modifier.glyph);
    this.write('.tow-mod-name', modifier.name.toUpperCase());
    this.write('.tow-mod-blurb', marked ? `${modifier.blurb} (${marked})` : modifier.blurb);
  }

  _onPushTick(push: TugPush): void {
    if (!TugOfWar.active) return;
    // A held push has no gainer. If the name for that is empty, the line takes the class
    // `tow-tick-hold` and keeps the style sheet's colour.
    const { name, color } = TugOfWar.teamInfo(gainerOf(push));
    const line = this._addTicker(`tow-tick tow-tick-${name.toLowerCase() || 'hold'}`, pushText(push));
    if (name) line.style.color = color;
  }

  #jolt(look: string): void {
    // Old looks go first, so that two animations do not compete on the same element.
    this.banner.classList.remove(...JOLTS);
    replayAnimation(this.banner, look);
  }

  #keepOffMenu(): void {
    // A column that is not there counts as infinitely far right, so with neither present the
    // banner stays where it is.
    const menuLeft = Math.min(...MENU_COLUMNS.map((each) => boxOf(each)?.left ?? Number.POSITIVE_INFINITY));
    const { right, width } = ui.rect(this._element);
    if (right + GAP <= menuLeft) return;
    // The card wins over the menu: if it ends at 200, the banner starts no further left than 204,
    // even when clearing the menu would need 180. The left safe inset is taken off only after that
    // choice.
    const leftmost = (boxOf(CARD)?.right ?? 0) + CARD_GAP;
    this.alignLeftEdge(Math.round(Math.max(leftmost, menuLeft - width - GAP) - ui.safeInsets().left));
  }
}

declare global {
  interface UI {
    TugOfWarDialog: typeof TugOfWarDialog;
    tugOfWarDialog: () => TugOfWarDialog;
  }
}
ui.TugOfWarDialog = TugOfWarDialog;
// Each call builds a new banner; no earlier one is looked up here.
ui.tugOfWarDialog = () => new TugOfWarDialog();
