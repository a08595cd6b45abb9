/*
 * Runs a match in which two teams drag a boss along a lane by hitting it. Registration leads to
 * prepare, battle, overtime and ended, each entered from the callback of the one before. During
 * battle and overtime onHit gathers damage per entrant, and tick turns it every two seconds into
 * one push, then checks the goals, turns the modifier and puts strays back on their side. The
 * boss's y position is the score, shared by the push, the goal test, the sides and the state sent
 * to players. #decide closes the match, whether a goal was reached or overtime ran out.
 */
import { unixTime } from '#host/servers/unixTime';
import { BOSSES } from '#sampleworld/tables/npcs/npcs';
import { LANE } from '#sampleworld/tables/zones/fairground';
import type { Place } from '#sampleworld/tables/zones/places';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import { FAIRGROUND_MAP } from '#src/net/packets/game/fair/redLight';
import * as packets from '#src/net/packets/game/fair/tugOfWar';
import { mobMove } from '#src/net/packets/game/zone/objects';
import { MOVE_MODE } from '#src/net/packets/values/objectCodes';
import { EventCreature } from '../../beings/EventCreature';
import { givePrize } from '../../rules/belongings';
import { stopFight } from '../../rules/combat/fighting';
import { putUnder } from '../../rules/events/eventRules';
import type { Fighter, Player, Zones } from '../../types';
import { FloorGame, MAX_PLAYERS, MIN_PLAYERS } from './FloorGame';

const { MODIFIER, TUG_PHASE, TUG_TEAM: TEAM } = packets;

export const TUG = { name: 'tugofwar', phases: { register: 30, prepare: 10, battle: 120, overtime: 30, ended: 10 } };
type PhaseName = keyof typeof TUG.phases;

const PHASE_CODES = {
  register: TUG_PHASE.REGISTER,
  prepare: TUG_PHASE.PREPARE,
  battle: TUG_PHASE.BATTLE,
  overtime: TUG_PHASE.OVERTIME,
  ended: TUG_PHASE.ENDED,
};
const PUSH_SECONDS = 2;
/** The advantage, in percent, that each tier takes; and the metres for each. */
const TIER_FROM = [10, 25, 50];
/**
 * Metres per tier, so an undoubled push moves the boss 0, 2, 4 or 6 metres.
 */
const TIER_METRES = 2;
/**
 * Measured from either end: red wins at 95 percent or more, blue at 5 or less.
 */
const GOAL_PERCENT = 5;
const DANGER_PERCENT = 20;
/**
 * A team with the boss within DANGER_PERCENT of its own goal has its force multiplied by this,
 * which makes the last stretch harder to win.
 */
const RESISTANCE = 1.25;
/** Counted in pushes: a modifier comes so often, and lasts so long. */
const TWIST = { every: 10, lasts: 4 };
const TWISTS = [MODIFIER.WEAK_POINT, MODIFIER.PUSH_SHIELD, MODIFIER.CRITICAL_WINDOW, MODIFIER.ROLE_SWAP, MODIFIER.REST];
const MARKED_BONUS = 1.5;
/**
 * Shared by every match, so #twist is replaced as a whole and its fields are not written to. The
 * casts widen the types, so that #twist, typed from this value, can also hold other modifiers and
 * teams.
 */
const NO_TWIST = { modifier: MODIFIER.NONE as number, modifierTeam: TEAM.NONE as number, modifierEndsAt: 0 };
/** Metres from the boss at which a player is put down. */
const STAND_OFF = 3;
/**
 * Seconds of activity below which an entrant gets the idle pay. Activity grows two seconds at a
 * time, so three pushes with a counted hit are enough.
 */
const MIN_ACTIVE = 6;
const PAY = { winner: { points: 20, ruze: 5000 }, other: { points: 10, ruze: 2000 }, idle: { points: 0, ruze: 0 } };

/**
 * Red's goal has the lower y. Progress runs from 0 percent there to 100 at blue's goal, so red
 * pushes north and blue pushes south.
 */
const LENGTH = LANE.blueGoal.y - LANE.redGoal.y;
const MIDDLE = { x: LANE.redGoal.x, y: LANE.redGoal.y + LENGTH / 2 };

interface Pusher {
  team: number;
  /** Since the last push, and in all. */
  fresh: number;
  total: number;
  /**
   * Grows by PUSH_SECONDS for a push with any counted damage, so one hit in the interval is worth
   * as much as ten.
   */
  activeSeconds: number;
}

/** One match on a lane that runs north, from its entry to the way home. It is open once made. */
export class TugMatch extends FloorGame<PhaseName, Pusher> {
  readonly boss: EventCreature;
  #winner: number = TEAM.NONE;
  #twist = NO_TWIST;
  #pushes = 0;
  #nextPushAt = 0;

  constructor(zones: Zones, onOver: () => void) {
    super(zones, TUG, onOver);
    const figures = { level: 1, maxHp: 1_000_000, defense: 0, magicDefense: 0, dodge: 0 };
    this.boss = new EventCreature(zones, FAIRGROUND_MAP, { ...MIDDLE, npcNo: BOSSES[0], radius: 0 }, { figures });
    this.boss.isHeld = true;
    putUnder(this.boss, this);
    this.openEntry(() => this.#drawTeams());
  }

  get isLive(): boolean {
    return this.phases.current === 'battle' || this.phases.current === 'overtime';
  }

  mayHarm(_attacker: Fighter, target: Fighter): boolean {
    return target === this.boss;
  }

  /**
   * True unless an entrant strikes the boss during battle or overtime.
   */
  wardsOff(attacker: Fighter, target: Fighter): boolean {
    return target !== this.boss || !this.isLive || !this.entrantOf(attacker);
  }

  onHit(victim: Fighter, attacker: Fighter, amount: number): void {
    const pusher = this.entrantOf(attacker);
    if (victim !== this.boss) return;
    // The boss is refilled after a hit whoever dealt it, because damage here is pulling force and
    // must not wear it down.
    victim.hp = victim.figures.maxHp;
    // Only hits from the entrant's own side count, so standing beyond the boss adds nothing to the
    // push.
    if (pusher && this.#isOnOwnSide(attacker, pusher)) pusher.fresh += amount;
  }

  tick(): void {
    if (!this.isLive || this.zones.now < this.#nextPushAt) return;
    // Counted from the present time, not from the last due time, so a late tick delays later
    // pushes instead of bunching them.
    this.#nextPushAt = this.zones.now + 1000 * PUSH_SECONDS;
    this.#push();
    const percent = this.#percent();
    if (percent >= 100 - GOAL_PERCENT) this.#decide(TEAM.RED);
    else if (percent <= GOAL_PERCENT) this.#decide(TEAM.BLUE);
    else {
      this.#turnTwist();
      this.#sendToSides();
      this.tellAll();
    }
  }

  override end(): void {
    this.boss.remove();
    super.end();
  }

  tell(player: Player): void {
    const { current, clock } = this.phases;
    const own = this.entrants.get(player);
    const [red, blue] = [this.#team(TEAM.RED), this.#team(TEAM.BLUE)];
    // Entrants with a zero objectIdx or team are left out, since the client looks teams up by
    // object.
    const roster = [...this.entrants].filter(([{ objectIdx }, { team }]) => objectIdx && team);
    player.push(packets.tugState, {
      active: current !== null,
      phase: current ? PHASE_CODES[current] : TUG_PHASE.IDLE,
      ...clock,
      ...this.#twist,
      position: this.#percent(),
      goalPercent: GOAL_PERCENT,
      winner: this.#winner,
      total: this.entrants.size,
      minPlayers: MIN_PLAYERS,
      maxPlayers: MAX_PLAYERS,
      redCount: red.length,
      redAlive: red.length,
      redScore: sum(red, 'total'),
      blueCount: blue.length,
      blueAlive: blue.length,
      blueScore: sum(blue, 'total'),
      ...(own && { registered: true, yourTeam: own.team, yourPush: own.total }),
      ...(own && { yourActive: own.activeSeconds, minActive: MIN_ACTIVE }),
      arenaMap: FAIRGROUND_MAP,
      ...LANE,
      round: 1,
      rounds: 1,
      teamsByObjectIdx: Object.fromEntries(roster.map(([{ objectIdx }, { team }]) => [objectIdx, team])),
    });
  }

  protected enrol(number: number): [Pusher, Place] {
    // Rows of nine, 1.5 metres apart, the first 8 metres south of the middle. Number 10 stands at
    // x - 4.5 and y - 9.5 from it.
    const place = { x: MIDDLE.x - 6 + 1.5 * (number % 9), y: MIDDLE.y - 8 - 1.5 * Math.floor(number / 9) };
    return [{ team: TEAM.NONE, fresh: 0, total: 0, activeSeconds: 0 }, place];
  }

  /** In turns, the strongest first. */
  #drawTeams(): void {
    const byStrength = [...this.entrants].sort(([one], [other]) => other.figures.attack - one.figures.attack);
    // Ranks 0 to 7 go red, blue, blue, red, red, blue, blue, red. First and fourth thus face
    // second and third, which evens out strength better than plain alternation.
    for (const [rank, [, pusher]] of byStrength.entries()) pusher.team = (rank + 1) % 4 < 2 ? TEAM.RED : TEAM.BLUE;
    this.#sendToSides();
    this.enter('prepare', () => {
      // Set as the battle begins, so the first push has a full interval of hits behind it.
      this.#nextPushAt = this.zones.now + 1000 * PUSH_SECONDS;
      // Needed a second time because tick does nothing during prepare, and players may have
      // crossed over meanwhile.
      this.#sendToSides();
      this.enter('battle', () => this.enter('overtime', () => this.#decide(TEAM.NONE)));
    });
  }

  #push(): void {
    // Both forces must be read before the loop below clears the fresh damage.
    const [red, blue] = [this.#force(TEAM.RED), this.#force(TEAM.BLUE)];
    for (const pusher of this.entrants.values()) {
      if (pusher.fresh > 0) pusher.activeSeconds += PUSH_SECONDS;
      pusher.total += pusher.fresh;
      pusher.fresh = 0;
    }
    // Checked after the counting, so hits during a rest still earn total and active time although
    // the boss stays put.
    if (this.#twist.modifier === MODIFIER.REST) return;
    // The lead as a share of all force: red 600 against blue 400 gives 20 percent, which is tier 1
    // and 2 metres, or 4 when doubled. Without any force the divisor becomes 1 and the advantage
    // 0.
    const advantage = Math.round((100 * Math.abs(red - blue)) / (red + blue || 1));
    const tier = TIER_FROM.filter((least) => advantage >= least).length;
    const isDouble = this.phases.current === 'overtime' || this.#twist.modifier === MODIFIER.CRITICAL_WINDOW;
    const metres = Math.sign(red - blue) * tier * TIER_METRES * (isDouble ? 2 : 1);
    const { position, objectIdx, pace } = this.boss;
    // Kept between the goals, so the percentage stays within 0 and 100.
    position.y = Math.min(LANE.blueGoal.y, Math.max(LANE.redGoal.y, position.y + metres));
    const move = { objectIdx, serverDist: pace, posTo: position, moveMove: MOVE_MODE.RUN };
    if (metres) this.zones.tell(FAIRGROUND_MAP, mobMove, move);
    const push = { red, blue, advantage, tier, movedCm: 100 * metres, position: this.#percent() };
    this.zones.tellEverybody(packets.tugPush, push);
  }

  /**
   * Fresh damage with both bonuses multiplied. With the boss at 15 percent and red marked, 100
   * damage counts as 100 * 1.5 * 1.25, rounded to 188.
   */
  #force(team: number): number {
    const toOwnGoal = team === TEAM.RED ? this.#percent() : 100 - this.#percent();
    const bonus =
      (this.#twist.modifierTeam === team ? MARKED_BONUS : 1) * (toOwnGoal <= DANGER_PERCENT ? RESISTANCE : 1);
    return Math.round(sum(this.#team(team), 'fresh') * bonus);
  }

  #turnTwist(): void {
    // Runs after the push, so a modifier set at push 10 governs pushes 11 to 14 and is cleared at
    // the end of the 14th.
    const step = ++this.#pushes % TWIST.every;
    if (step === TWIST.lasts) this.#twist = NO_TWIST;
    if (step !== 0) return;
    const { random } = this.zones;
    const modifier = TWISTS[Math.floor(random() * TWISTS.length)];
    const marks = modifier === MODIFIER.WEAK_POINT || modifier === MODIFIER.PUSH_SHIELD;
    const modifierTeam = marks ? (random() < 0.5 ? TEAM.RED : TEAM.BLUE) : TEAM.NONE;
    this.#twist = { modifier, modifierTeam, modifierEndsAt: unixTime() + TWIST.lasts * PUSH_SECONDS };
    this.zones.tell(FAIRGROUND_MAP, packets.tugModifier, this.#twist);
  }

  /** -1 south of the boss, 1 north of it. */
  #sideOf({ team }: Pusher): number {
    // Red belongs south and blue north; ROLE_SWAP exchanges the sides but not the direction in
    // which each team pushes.
    return (team === TEAM.RED) === (this.#twist.modifier === MODIFIER.ROLE_SWAP) ? 1 : -1;
  }

  #isOnOwnSide({ position }: Fighter, pusher: Pusher): boolean {
    // Level with the boss counts as the wrong side, as the product is then 0.
    return this.#sideOf(pusher) * (position.y - this.boss.position.y) > 0;
  }

  /** Whom the boss has passed is put before it again, and fights on. */
  #sendToSides(): void {
    for (const [player, pusher] of this.entrants) {
      if (this.#isOnOwnSide(player, pusher)) continue;
      // Without this the player would go on walking to the old goal, perhaps back across the boss.
      // Only y is changed; x stays.
      player.goal = null;
      player.position.y = this.boss.position.y + STAND_OFF * this.#sideOf(pusher);
      this.zones.tell(FAIRGROUND_MAP, packets.tugSnap, { objectIdx: player.objectIdx, posTo: player.position });
    }
  }

  /** The state goes first: a new phase wipes the client's screen. */
  #decide(winner: number): void {
    // Winner and modifier are set before the phase changes, so that state told from then on
    // already has them.
    this.#winner = winner;
    this.#twist = NO_TWIST;
    this.enter('ended', () => this.end());
    const [best] = [...this.entrants].sort(([, one], [, other]) => other.total - one.total);
    const common = { winner, position: this.#percent(), mvpAttack: best?.[1].total ? best[0].character.name : '' };
    for (const [player, { team, total, activeSeconds }] of this.entrants) {
      stopFight(player);
      this.zones.tell(FAIRGROUND_MAP, packets.tugCombatStop, { objectIdx: player.objectIdx });
      // Too little activity outranks winning. After a draw no team matches TEAM.NONE, so active
      // members of both get the lesser pay.
      const pay = activeSeconds < MIN_ACTIVE ? PAY.idle : team === winner ? PAY.winner : PAY.other;
      givePrize(player, pay, SOURCE.TUGOFWAR);
      player.push(packets.tugResult, { ...common, ...pay, yourTeam: team, pushTotal: total, activeSeconds });
    }
    // Players outside the match get the outcome too, but without pay or figures of their own.
    for (const other of this.zones.players) if (!this.entrants.has(other)) other.push(packets.tugResult, common);
  }

  #team(team: number): Pusher[] {
    return [...this.entrants.values()].filter((pusher) => pusher.team === team);
  }

  /**
   * Position from red's goal, rounded to one decimal.
   */
  #percent(): number {
    return Math.round((1000 * (this.boss.position.y - LANE.redGoal.y)) / LENGTH) / 10;
  }
}

const sum = (team: Pusher[], figure: 'fresh' | 'total'): number => team.reduce((all, each) => all + each[figure], 0);
