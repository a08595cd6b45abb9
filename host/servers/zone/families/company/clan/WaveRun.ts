/*
 * Runs waves of monsters in the hall of a clan's house: a countdown, then fights and breaks in
 * turn until the run ends. Timed phases move it along, while a beat that books itself every second
 * lets monsters out, sets them on defenders and notices a cleared wave. Every ending goes through
 * end, whose isOver flag also stops the beat. Players in the house are told the state as it
 * changes.
 */
import type { Clan } from '#host/servers/Clans';
import { EventCreature } from '#host/servers/zone/beings/EventCreature';
import { startFight } from '#host/servers/zone/rules/combat/fighting';
import { putUnder } from '#host/servers/zone/rules/events/eventRules';
import { Phases } from '#host/servers/zone/rules/events/Phases';
import { isDead } from '#host/servers/zone/rules/presence';
import type { Fighter, Figures, Player, Zones } from '#host/servers/zone/types';
import { SPOTS } from '#sampleworld/lands/clanhouse/SPOTS';
import { CE_ENDLESS_ATK_PCT, CE_ENDLESS_HP_PCT, EVENT_PHASE } from '#src/gamedata/company/clan/clanRules';
import * as packets from '#src/net/packets/game/company/clanHouse';
import { distanceBetween } from '#src/util/distanceBetween';
import { houseOf, isOfficer, placeOf } from './houses';

export const CLAN_EVENT = { name: 'clanevent', phases: { countdown: 20, fight: 240, break: 10 } };
export const ENDED = { NO_MORE_WAVES: 1, TIME: 2, NOBODY: 3, STOPPED: 4, WAR: 5 } as const;
export const HALL = { ...placeOf(SPOTS.hall.at), radius: SPOTS.hall.radius };

export const isInHall = ({ position }: Fighter): boolean => distanceBetween(position, HALL) <= HALL.radius;

const PHASE_CODES = { countdown: EVENT_PHASE.COUNTDOWN, fight: EVENT_PHASE.FIGHT, break: EVENT_PHASE.BREAK };
const TOP_WAVE = 250;
const LAST_WAVE = 0xffff;
/** How many monsters come, up to which wave. */
const BANDS = [
  { upTo: 100, count: 40 },
  { upTo: 150, count: 35 },
  { upTo: 200, count: 30 },
  { upTo: LAST_WAVE, count: 20 },
];
/** Rows of the NPC table; they take turns from wave to wave. */
const KINDS = [1, 2, 4, 3, 5];
/** The gates hold the others back while so many are out. */
const MOST_IN_HALL = 12;
/** Metres before its gate at which a monster appears. */
const THRESHOLD = 4;
const BEAT_MS = 1000;
const BEATS_PER_REPORT = 10;

/**
 * A gate's circle has its centre 4 metres inside the hall's edge and a radius of 3, so it stays
 * within the hall.
 */
const GATES = SPOTS.hall.gates.map((angle) => ({
  x: HALL.x + (HALL.radius - THRESHOLD) * Math.cos(angle),
  y: HALL.y + (HALL.radius - THRESHOLD) * Math.sin(angle),
  radius: THRESHOLD - 1,
}));

/**
 * The level stops at 250; beyond it only health and attack grow, by a percentage for each further
 * wave. Were that percentage 2, wave 260 would raise 5000 health by 20 percent to 6000.
 */
function figuresOf(wave: number): Partial<Figures> {
  const level = Math.min(wave, TOP_WAVE);
  const raised = (figure: number, percent: number) => Math.round(figure * (1 + ((wave - level) * percent) / 100));
  return {
    level,
    accuracy: 8 + 2 * level,
    dodge: 4 + level,
    defense: 2 + 2 * level,
    magicDefense: 2 + 2 * level,
    maxHp: raised(20 * level, CE_ENDLESS_HP_PCT),
    attack: raised(3 + 2 * level, CE_ENDLESS_ATK_PCT),
  };
}

/**
 * Without a run, only the top wave, the clan's record and the player's right to control are told.
 */
export function tellRun(player: Player, clan: Clan, run?: WaveRun): void {
  const status = { ...run?.status, topWave: TOP_WAVE, clanBest: clan.eventRecord, canControl: isOfficer(player) };
  player.push(packets.clanEventState, status);
}

/** One run of waves in a clan's Event Hall, from its countdown to its end. */
export class WaveRun {
  isOver = false;
  readonly #zones: Zones;
  readonly #clan: Clan;
  readonly #phases: Phases<keyof typeof PHASE_CODES>;
  #wave: number;
  #bestCleared = 0;
  /** Those of this wave that have come out, the fallen too. */
  #monsters: EventCreature[] = [];
  #beats = 0;
  #toldAlive = 0;

  /**
   * The first wave must lie between 1 and LAST_WAVE, or the lookups by wave find nothing. The
   * countdown is entered before the first beat, which reports the state at once.
   */
  constructor(zones: Zones, clan: Clan, firstWave: number) {
    this.#zones = zones;
    this.#clan = clan;
    this.#wave = firstWave;
    this.#phases = new Phases(zones, CLAN_EVENT);
    this.#phases.enter('countdown', () => this.#fight());
    this.#beat();
  }

  /**
   * The counts are left out between waves, when the list still holds the monsters of the wave
   * before.
   */
  get status() {
    const { current, msLeft } = this.#phases;
    return {
      phase: current ? PHASE_CODES[current] : EVENT_PHASE.IDLE,
      secondsLeft: Math.ceil(msLeft / 1000),
      wave: this.#wave,
      level: Math.min(this.#wave, TOP_WAVE),
      bestCleared: this.#bestCleared,
      ...(current === 'fight' && { alive: this.#alive, total: this.#total }),
    };
  }

  /**
   * Only the first call counts, so its reason stands. The phases stop before the final report,
   * which then shows the stopped state.
   */
  end(reason: number): void {
    if (this.isOver) return;
    this.isOver = true;
    this.#phases.stop();
    for (const monster of this.#monsters) monster.remove();
    this.#zones.tell(houseOf(this.#clan), packets.clanEventEnded, { reason, bestCleared: this.#bestCleared });
    this.#tell();
  }

  get #total(): number {
    // Bands must stay in rising order: wave 100 still gets 40 monsters, wave 101 gets 35.
    return BANDS.find(({ upTo }) => this.#wave <= upTo)!.count;
  }

  get #alive(): number {
    // Monsters yet to come out count as alive: of 40, with 12 out and 5 of those fallen, 35
    // remain.
    return this.#total - this.#monsters.filter(isDead).length;
  }

  #fight(): void {
    this.#monsters = [];
    this.#phases.enter('fight', () => this.end(ENDED.TIME));
    this.#tell();
  }

  #beat(): void {
    if (this.isOver) return;
    // Booked before the work; if the run ends meanwhile, the next beat returns at once and books
    // no other.
    this.#zones.later(BEAT_MS, () => this.#beat());
    if (this.#phases.current === 'fight') this.#fightOn();
    // Beats 0, 10, 20 and so on report, whatever has changed.
    if (this.#beats++ % BEATS_PER_REPORT === 0) this.#tell();
  }

  #fightOn() {
    const defenders = this.#zones.in(houseOf(this.#clan)).filter((each) => !isDead(each) && isInHall(each));
    // Checked before the defenders, so a wave still counts as cleared if the last defender falls
    // in the same second.
    if (this.#alive === 0) return this.#cleared();
    if (defenders.length === 0) return this.end(ENDED.NOBODY);
    for (const gate of GATES) this.#letOut(gate);
    for (const [i, monster] of this.#monsters.entries()) {
      // Monsters without a foe are dealt out in turn: with 3 defenders, numbers 0, 3 and 6 go for
      // the first.
      if (!monster.foe && !isDead(monster)) startFight(this.#zones, monster, defenders[i % defenders.length]);
    }
    if (this.#alive !== this.#toldAlive) this.#tell();
  }

  #letOut(gate: (typeof GATES)[number]): void {
    const monsters = this.#monsters;
    // Asked again for each gate, so with 11 monsters standing only one more comes out in this
    // beat.
    if (monsters.length >= this.#total || monsters.filter((each) => !isDead(each)).length >= MOST_IN_HALL) return;
    const figures = figuresOf(this.#wave);
    // Wave 4 takes the fourth entry, row 3, and wave 6 starts over with row 1.
    const home = { ...gate, npcNo: KINDS[(this.#wave - 1) % KINDS.length] };
    const monster = new EventCreature(this.#zones, houseOf(this.#clan), home, { figures, givesNothing: true });
    putUnder(monster, { wardsOffAreas: true });
    monsters.push(monster);
  }

  #cleared() {
    this.#bestCleared = this.#wave;
    // A run that began at a low wave cannot lower the record.
    this.#clan.eventRecord = Math.max(this.#clan.eventRecord, this.#wave);
    if (this.#wave === LAST_WAVE) return this.end(ENDED.NO_MORE_WAVES);
    this.#wave++;
    this.#phases.enter('break', () => this.#fight());
    this.#tell();
  }

  #tell(): void {
    // Remembered so that a fight's beat reports only when the count has changed.
    this.#toldAlive = this.#alive;
    for (const player of this.#zones.in(houseOf(this.#clan))) tellRun(player, this.#clan, this);
  }
}
