/*
 * Runs a hunt for one boss against the clock, tallies the damage each player does and pays for it
 * when the boss falls. A Hunt is at work from its constructor on and stays in the hunts map until
 * end() takes it out; join and tick find it there. onHit fills the tally, from which the ranking,
 * the prizes and the draw are worked out. If the time runs out first, end() comes without any pay.
 */
import { unixTime } from '#host/servers/unixTime';
import type { Place } from '#sampleworld/tables/zones/places';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/seasons/bossHunt';
import { objectStop } from '#src/net/packets/game/zone/objects';
import { EventCreature } from '../../beings/EventCreature';
import { givePrize } from '../../rules/belongings';
import { stopFight } from '../../rules/combat/fighting';
import { type EventRules, putUnder } from '../../rules/events/eventRules';
import { Phases } from '../../rules/events/Phases';
import { isDead, isPlayer } from '../../rules/presence';
import type { Fighter, Figures, Player, ZoneFamily, Zones } from '../../types';

/**
 * Two clocks are made from this table: one enters only 'hunt', the other only 'rage'.
 */
export const HUNT = { name: 'hunt', phases: { hunt: 600, rage: 5 } };
type PhaseName = keyof typeof HUNT.phases;

const BOSS = { npcId: 6, name: 'Old Undertow' };
/** Levels to either side of the boss's own that may fight it. */
const BRACKET = 25;
/**
 * Sent to the client as it is with the roster, and also what the server reckons by.
 */
const RULES = { minDamagePermille: 20, levelGate: true, topN: 3, randomWinners: 1, randomPoints: 5 };
/** By place. */
const PRIZES = [
  { rewardPoints: 30, ruzePaid: 30_000 },
  { rewardPoints: 20, ruzePaid: 20_000 },
  { rewardPoints: 10, ruzePaid: 10_000 },
];
const LISTED = 10;
const RANKING_MS = 2000;
/** At this share of its health it rages. */
const RAGE_AT = 0.4;
const RAGE = { speedPct: 200, attackPct: 150 };

const hunts = new WeakMap<Zones, Hunt>();

/** One boss, the damage done to it, and the pay for that. It is on once made. */
export class Hunt implements EventRules {
  readonly boss: EventCreature;
  readonly #zones: Zones;
  readonly #lair: Place;
  readonly #phases: Phases<PhaseName>;
  /** The boss stands still for its scene, while the hunt's own clock runs on. */
  readonly #scene: Phases<PhaseName>;
  readonly #onOver: () => void;
  readonly #startedAt = unixTime();
  /** By character, so that it lasts over a new login. */
  readonly #dealt = new Map<number, { name: string; damage: number }>();
  /**
   * Set once and not taken back, so the boss rages a single time.
   */
  #rages = false;

  constructor(zones: Zones, lair: Place & { zoneNo: number }, figures: Partial<Figures>, onOver: () => void) {
    this.#zones = zones;
    this.#lair = lair;
    this.#onOver = onOver;
    const home = { npcNo: BOSS.npcId, x: lair.x, y: lair.y, radius: 0 };
    this.boss = new EventCreature(zones, lair.zoneNo, home, { figures, sight: { bossMaxHp: figures.maxHp } });
    putUnder(this.boss, this);
    this.#phases = new Phases(zones, HUNT);
    this.#scene = new Phases(zones, HUNT);
    this.#phases.enter('hunt', () => this.end());
    // Must come after the clock has started and before the hunt can end: tell() reads the clock,
    // and end() does nothing for a hunt that isn't in the map.
    hunts.set(zones, this);
    for (const player of zones.players) this.tell(player);
  }

  get #key() {
    return { ...BOSS, mapId: this.boss.zoneNo };
  }

  get #levels() {
    const { level, maxHp } = this.boss.figures;
    // Rounded up, so the minimum is a whole number: of 1,010 health, 20 permille is 20.2, and 21
    // is asked.
    const requiredDamage = Math.ceil((maxHp * RULES.minDamagePermille) / 1000);
    // Held at 1 from below: a boss of level 20 would give a bracket from 1 to 45.
    const bracket = { bracketMin: Math.max(1, level - BRACKET), bracketMax: level + BRACKET };
    return { ...bracket, bossLevel: level, mapLevel: level, maxHp, requiredDamage };
  }

  /** Most damage first. */
  get #table() {
    // The array is new but the rows are the tally's own, which lets #ranksFor find a player's row
    // by identity.
    return [...this.#dealt.values()].sort((one, other) => other.damage - one.damage);
  }

  /**
   * A gap of exactly 25 levels may still fight.
   */
  wardsOff({ figures }: Fighter): boolean {
    return Math.abs(figures.level - this.boss.figures.level) > BRACKET;
  }

  onHit(boss: Fighter, attacker: Fighter, amount: number): void {
    if (!isPlayer(attacker)) return;
    // Adds the blow to what the character had done before. Blows from anyone but a player lower
    // the boss's health without entering the tally.
    const damage = (this.#dealt.get(attacker.characterId)?.damage ?? 0) + amount;
    this.#dealt.set(attacker.characterId, { name: attacker.character.name, damage });
    // After the blow has been told.
    if (boss.hp <= RAGE_AT * boss.figures.maxHp) this.#zones.later(0, () => this.enrage());
  }

  onFall(): void {
    const { requiredDamage } = this.#levels;
    // The first three are cut off by place, even if one of them is under the minimum, and the draw
    // is among the rest who reached it.
    const others = this.#table.slice(RULES.topN).filter(({ damage }) => damage >= requiredDamage);
    // With nobody left the index is 0 and nothing is found, so there is no winner. With four left,
    // a random 0.5 picks index 2.
    const drawn = others[Math.floor(this.#zones.random() * others.length)];
    for (const player of this.#zones.players) this.#pay(player, drawn?.name);
    this.end();
  }

  enrage(): void {
    const { boss } = this;
    // Several blows may each have asked for the rage before it came, and the blow that kills asks
    // too; by then the hunt may be over.
    if (this.#rages || !this.#phases.current) return;
    this.#rages = true;
    const { objectIdx, figures, particulars, position } = boss;
    Object.assign(particulars.sight!, { rage: 1, bossRageSpeedPct: RAGE.speedPct });
    // Worked out from the figures as they stand, so an attack of 80 becomes 120 and the attack
    // speed doubles.
    Object.assign(particulars.figures!, {
      attack: (figures.attack * RAGE.attackPct) / 100,
      attackSpeed: (figures.attackSpeed * RAGE.speedPct) / 100,
    });
    stopFight(boss);
    boss.isHeld = true;
    // Entered before the message is made, since sceneMs is read from this clock.
    this.#scene.enter('rage', () => (boss.isHeld = false));
    const rage = { ...this.#key, ...RAGE, objectIdx, sceneMs: this.#scene.msLeft };
    for (const player of this.#zones.in(boss.zoneNo)) {
      player.push(objectStop, { objectIdx, posTo: position });
      // The scene is flagged only for those who have done damage; others in the zone learn of the
      // rage without it.
      player.push(packets.bossRage, { ...rage, scene: this.#dealt.has(player.characterId) });
    }
  }

  tell(player: Player): void {
    const { x, y } = this.#lair;
    player.push(packets.bossRoster, {
      active: this.#phases.current !== null,
      startedAt: this.#startedAt,
      endsAt: this.#phases.clock.phaseEndsAt,
      bosses: [{ ...this.#key, ...this.#levels, x, y, killed: isDead(this.boss) }],
      ...RULES,
    });
    this.tellRanking(player);
  }

  tellRanking(player: Player): void {
    // No ranking goes to a player in another zone or one who has no object index yet.
    if (!this.#phases.current || !player.objectIdx || player.zoneNo !== this.boss.zoneNo) return;
    const fight = { hp: this.boss.hp, endsAt: this.#phases.clock.phaseEndsAt };
    player.push(packets.bossRanking, { ...this.#key, ...this.#levels, ...this.#ranksFor(player), ...fight });
  }

  /** A fallen boss goes by itself. */
  end(): void {
    // Both the clock and the boss's fall lead here. Taking the hunt out of the map makes a second
    // call return, so onOver is called once.
    if (hunts.get(this.#zones) !== this) return;
    hunts.delete(this.#zones);
    this.#phases.stop();
    this.#scene.stop();
    if (!isDead(this.boss)) this.boss.remove();
    // Comes after the clocks have stopped, so the roster now says inactive and no ranking follows
    // it.
    for (const player of this.#zones.players) this.tell(player);
    this.#onOver();
  }

  /**
   * The rank is 0 for someone who did no damage. The listed rows are copies, so a rank doesn't get
   * into the tally.
   */
  #ranksFor({ characterId }: Player) {
    const [table, own] = [this.#table, this.#dealt.get(characterId)];
    const top = table.slice(0, LISTED).map((row, i) => ({ ...row, rank: i + 1 }));
    return { top, myRank: own ? table.indexOf(own) + 1 : 0, myDamage: own?.damage ?? 0 };
  }

  #pay(player: Player, drawnName?: string): void {
    const { character, account } = player;
    const ranks = this.#ranksFor(player);
    const isUnder = ranks.myDamage < this.#levels.requiredDamage;
    const wonDraw = character.name === drawnName;
    const solace = { rewardPoints: wonDraw ? RULES.randomPoints : 0, ruzePaid: 0 };
    // Second place with enough damage gets 20 points and 30,000 less 10,000 in ruze. Under the
    // minimum, from fourth place down, or with rank 0, there is no prize by place, and only the
    // draw can bring 5 points.
    const prize = (!isUnder && PRIZES[ranks.myRank - 1]) || solace;
    account.deeds.note('bossDamage', ranks.myDamage);
    if (!isUnder) account.deeds.note('bosses', 1);

    // 0 stands for a prize that was paid; otherwise it says whether the damage was too little or
    // the draw was missed.
    const payReason = prize.rewardPoints ? 0 : isUnder ? packets.PAY_UNDER_MINIMUM : packets.PAY_MISSED_DRAW;
    const draw = { wonDraw, drawWinners: drawnName ? [drawnName] : [] };
    player.push(packets.bossResult, { ...this.#key, ...this.#levels, ...ranks, ...prize, ...draw, payReason });
    if (prize.rewardPoints) givePrize(player, { points: prize.rewardPoints, ruze: prize.ruzePaid }, SOURCE.BOSSHUNT);
  }
}

/** The race for damage on a boss. The console starts it; no client asks for anything. */
export const bossHunt: ZoneFamily = {
  join: (player) => hunts.get(player.zones)?.tell(player),
  tick(zones) {
    // With ticks of 500 ms, counted from a multiple of 2,000, every fourth one sends the ranking.
    if (zones.now % RANKING_MS === 0) for (const player of zones.players) hunts.get(zones)?.tellRanking(player);
  },
  answers: [],
};
