import { isGround, PLACES } from '#sampleworld/tables/zones/places';
import { INVEQUIPIDX, ITEMTYPE } from '#src/constants/items';
import type { Character } from '../Character';
import { dress } from '../dress';
import { makeItem } from '../itemRows';
import type { Player, Zones } from '../zone/types';
import { type Role, ScriptedPlayer, type Servers } from './ScriptedPlayer';

const NAMES = 'Maren Brannoc Isolde Corvin Petra Aldous Wren Hollis Sunniva Tamsin Joss Edda'.split(' ');
/** Metres from whom they come to. */
const RING = 4;
const GOLDEN_ANGLE = 2.4;
const HATS = 4;
/** For each level, in each of three stats. */
const POINTS = 3;

/** One run of an event's script: its company, and all that ends with it. */
export class Stage {
  readonly zones: Zones;
  /** How many scripted players are wanted. */
  readonly players: number;
  readonly company: ScriptedPlayer[] = [];
  isOver = false;
  readonly #servers: Servers;
  readonly #isScripted: (player: Player) => boolean;
  readonly #endings: (() => void)[] = [];

  constructor(servers: Servers, players: number, isScripted: (player: Player) => boolean) {
    this.#servers = servers;
    this.zones = servers.zone.zones;
    this.players = players;
    this.#isScripted = isScripted;
  }

  /** Those in a zone whom somebody plays; the longest there comes first. */
  get people(): Player[] {
    return [...this.zones.players].filter((player) => player.objectIdx && !this.#isScripted(player));
  }

  /** The first of the people, for a script that can't do without. */
  get person(): Player {
    const [person] = this.people;
    if (!person) throw new Error('nobody is in the game');
    return person;
  }

  /** Of the first of the people. */
  get level(): number {
    return this.people[0]?.character.level ?? 1;
  }

  /** Brings scripted players: unless told otherwise around the first of the people, and of that one's level. */
  async cast(count = this.players, { at, prepare }: Partial<Omit<Role, 'name'>> = {}): Promise<ScriptedPlayer[]> {
    const [first] = this.people;
    const middle =
      at ?? (first ? { zoneNo: first.character.zoneNo, ...first.position } : { zoneNo: 1, ...PLACES[1].start });
    const cast: ScriptedPlayer[] = [];
    while (cast.length < count && !this.isOver) {
      const number = this.company.length;
      const [x, y] = [Math.cos, Math.sin].map((wave) => RING * wave(number * GOLDEN_ANGLE));
      const aside = { zoneNo: middle.zoneNo, x: middle.x + x, y: middle.y + y };
      const scripted = await ScriptedPlayer.enter(this.#servers, {
        name: this.#freeName(),
        at: isGround(middle.zoneNo, aside) ? aside : middle,
        prepare: (character) => {
          character.level = this.level;
          for (const stat of ['str', 'dex', 'con'] as const) character.stats[stat] += POINTS * (character.level - 1);
          setApart(character, number);
          prepare?.(character);
        },
      });
      this.company.push(scripted);
      cast.push(scripted);
      this.atEnd(() => scripted.leave());
    }
    return cast;
  }

  /** Again and again, by the zones' clock, until the end. */
  every(ms: number, run: () => void): void {
    this.zones.later(ms, () => {
      if (this.isOver) return;
      this.every(ms, run);
      run();
    });
  }

  /** The last one said runs first; at once, when it is over already. */
  atEnd(run: () => void): void {
    if (this.isOver) run();
    else this.#endings.unshift(run);
  }

  /** The script calls it when its event is over, the console when it is called off. The company leaves. */
  end(): void {
    this.isOver = true;
    for (const run of this.#endings.splice(0)) run();
  }

  #freeName(): string {
    for (let i = 0; ; i++) {
      const name = NAMES[i % NAMES.length] + (Math.floor(i / NAMES.length) || '');
      if (!this.#servers.accounts.hasCharacter(name)) return name;
    }
  }
}

/** So that one can tell them apart in a brawl. */
function setApart(character: Character, number: number): void {
  character.gender = (number + 1) % 2;
  character.bag.slots[INVEQUIPIDX.HELMET] = makeItem(ITEMTYPE.HELMET, 1 + (number % HATS)) ?? null;
  dress(character, INVEQUIPIDX.HELMET);
}
