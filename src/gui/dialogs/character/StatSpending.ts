import { planStatSpend, type StatPlan } from '#src/gamedata/character/planStatSpend';
import { askOnce } from '#src/helpers/dispatch/questions';
import { STAT_KEYS } from '#src/net/packets/game/character/training';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { counted } from '#src/util/text/counted';

/** So many requests go out in a wave, and the waves so many milliseconds apart. */
const STAT_SPEND_CHUNK = 8;
const STAT_SPEND_INTERVAL = 40;
const STAT_SPEND_NAMES = ['Strength', 'Dexterity', 'Intelligence', 'Concentration', 'Charm', 'Sense'];

/** What MAX does. The server knows only single raises: it is asked for as many as the points will buy. */
export class StatSpending {
  readonly #character: Pick<MyCharacter, 'stats' | 'statPoints'>;
  /** Set while a run has waves to come: until then the free points are its own. */
  #nextWave: ReturnType<typeof setTimeout> | undefined;
  #isOver = false;

  constructor(character: Pick<MyCharacter, 'stats' | 'statPoints'>) {
    this.#character = character;
  }

  _maxStat(statId: number): void {
    const { steps, value, spent } = this.#plan(statId);
    if (this.#nextWave || steps === 0) return;
    const points = counted(spent, 'stat point');
    const question = `Spend ${points} to raise ${STAT_SPEND_NAMES[statId]} from ${value - steps} to ${value}?`;
    askOnce(`raise ${statId}`, () =>
      ui.messageBox(question, ['Yes', 'No']).on('yes', () => this._runStatSpend(statId)),
    );
  }

  /** Planned anew, for the game went on behind the question; but only once, for the answers lag behind the waves. */
  _runStatSpend(statId: number): void {
    if (!this.#nextWave && !this.#isOver) this.#send(statId, this.#plan(statId).steps);
  }

  dispose(): void {
    this.#isOver = true;
    clearTimeout(this.#nextWave);
  }

  #plan(statId: number): StatPlan {
    const { stats, statPoints } = this.#character;
    return planStatSpend(stats[STAT_KEYS[statId]], statPoints ?? 0);
  }

  #send(statId: number, count: number): void {
    this.#nextWave = undefined;
    if (!netGame) return;
    for (let i = 0; i < Math.min(count, STAT_SPEND_CHUNK); i++) netGame.addStatPoint(statId);
    const rest = count - STAT_SPEND_CHUNK;
    if (rest > 0) this.#nextWave = setTimeout(() => this.#send(statId, rest), STAT_SPEND_INTERVAL);
  }
}
