/** Names, gauges, balloons and blows over a bright and a dark world, in every weather, and the portals of gates. */
import * as THREE from 'three';
import { WEATHER, type WeatherKind } from '#src/helpers/sky/weather/rollWeather';
import { MAP_ORIGIN } from '#src/maps/const';
import { State } from '#src/states/State';
import { EventEmitter } from '#src/util/EventEmitter';
import { Actor } from '../props/Actor';
import { Bench } from '../props/Bench';
import { Meadow } from '../props/Meadow';
import { CAST, YOU } from './CAST';

/** Ticks of the zone's clock. */
const NOON = 30;
const SKIES: Readonly<Record<string, WeatherKind>> = { Clear: WEATHER.NONE, Rain: WEATHER.RAIN, Snow: WEATHER.SNOW };
const SEASONS = { None: 0, Autumn: 1, Halloween: 2 };
const NAMES = { All: 'all', Target: 'target', Off: 'off' };
const BATS_WEATHER_TYPE = 7;
/** Seconds between two volleys. */
const VOLLEY = 1.7;

class Player extends Actor {}

export class LabelsState extends State {
  readonly actors = CAST.map(
    (role, i) => new (role.fields.name && isPlayer(role.fields.type) ? Player : Actor)(role, i),
  );
  #meadow: Meadow | undefined;
  #sinceVolley = 0;
  #sky: WeatherKind = WEATHER.NONE;
  readonly #events = new Map<number, { running: boolean }>();

  override enter(): void {
    this.#openWorld();
    const bench = new Bench();
    bench.hours();
    bench.choices('Weather', SKIES, (kind) => this.setSky(kind));
    bench.choices('Season', SEASONS, (event) => this.setSeason(event));
    bench.choices('Names of monsters', NAMES, (mode) => Settings.set('nameplateMode', mode));
    globalThis.labels = this;
    document.body.dataset.ready = 'true';
  }

  override update(delta: number): void {
    this.#frame();
    this.#meadow?.update(delta);
    this.#sinceVolley += delta;
    if (this.#sinceVolley < VOLLEY) return;
    this.#sinceVolley = 0;
    this.strike();
  }

  setSky(kind: WeatherKind): void {
    this.#sky = kind;
    Weather._epoch = null;
  }

  setSeason(event: number): void {
    this.#events.clear();
    if (event) this.#events.set(event, { running: true });
  }

  /** A volley at the target, and what the player gets back. */
  strike(): void {
    const { COLOR, MISS_COLOR } = DamageRender;
    const over = ({ rootObj }: Actor) => rootObj.position.clone().setZ(rootObj.position.z + 2.4);
    const [target, you] = this.actors;
    for (let i = 0; i < 3; i++) DamageRender.add(100 + Math.random() * 1900, over(target), COLOR.DEALT);
    DamageRender.addMiss(over(target), MISS_COLOR.DEALT);
    DamageRender.add(20 + Math.random() * 60, over(you), COLOR.TAKEN);
    DamageRender.addGain(250, over(you), false);
    DamageRender.addGain(80, over(you), true);
    target.change({ hp: Math.max(5, (target.fields.hp! + 93) % 100) }, 'hp_changed');
  }

  #openWorld(): void {
    const you = this.actors[CAST.indexOf(YOU)];
    const party = Object.assign(new EventEmitter(), { findMemberByIdx: () => null });
    Object.assign(you, { level: 8, party, position: you.rootObj.position });
    const crown = { glyph: '♛', name: 'Dragon King', color: '#ffd24a' };
    Object.assign(globalThis, { CharObject: Player, MC: you });
    Object.assign(LastManStanding, { crownFor: ({ name }: Actor['fields']) => (name === 'Maren' ? crown : null) });
    Object.assign(SeasonEvent, { events: this.#events });
    Weather._rollWeather = (epoch) => {
      Object.assign(Weather, { _epoch: epoch, _targetType: this.#sky, _targetIntensity: this.#sky && 1 });
    };
    const gate = (id: number, x: number, y: number) => {
      return { id, srcmap: 1, srcx: MAP_ORIGIN + x, srcy: MAP_ORIGIN + y, radius: 5 };
    };
    TELE_GATES.splice(0, TELE_GATES.length, gate(1, -13, 15), gate(2, 15, 19));
    this.#meadow = new Meadow();
    this.#meadow.addToScene();
    Object.assign(GZM, { inScene: true, objects: new EventEmitter(), map: this.#meadow });
    for (const actor of this.actors) {
      actor.nameIt();
      scene.add(actor.rootObj);
    }
    Object.assign(GZM, { pawns: this.actors.map(({ pawn }) => pawn) });
    Settings.set('nameplateMode', 'all');
    Weather.setZone(1, true, BATS_WEATHER_TYPE);
    WorldEnv.syncTime(NOON);
  }

  /** As near as lets the names stand side by side; on a narrow screen the rows are short. Things lie in front. */
  #frame(): void {
    const isNarrow = innerWidth < 600;
    const columns = isNarrow ? 2 : 5;
    const [between, behind] = isNarrow ? [3, 5] : [3.8, 7];
    const put = ({ rootObj }: Actor, x: number, y: number) => {
      const z = this.#meadow!.findGroundHeight(MAP_ORIGIN + x, MAP_ORIGIN + y);
      rootObj.position.set(MAP_ORIGIN + x, MAP_ORIGIN + y, z);
    };
    const things = this.actors.filter(({ fields }) => fields.type === 'item');
    things.forEach((thing, i) => {
      put(thing, (i - 1) * between * (isNarrow ? 0.7 : 1.3), -4);
    });
    const people = this.actors.filter((actor) => !things.includes(actor));
    const distance = THREE.MathUtils.clamp(innerHeight / 38, 12, 17);
    people.forEach((actor, i) => {
      const row = Math.floor(i / columns);
      // Seen between those in front.
      const column = (i % columns) - (columns - 1) / 2 + (row % 2 ? 0.25 : -0.25);
      put(actor, column * between * (1 + (row * behind) / distance), row * behind);
    });
    const feet = this.#meadow!.findGroundHeight(MAP_ORIGIN, MAP_ORIGIN);
    camera.position.set(MAP_ORIGIN, MAP_ORIGIN - distance, feet + (isNarrow ? 9 : 5));
    camera.up.set(0, 0, 1);
    camera.lookAt(MAP_ORIGIN, MAP_ORIGIN + (isNarrow ? 6 : 3), feet + (isNarrow ? 1 : 2.4));
  }
}

function isPlayer(type: string): boolean {
  return type === 'char' || type === 'local';
}

declare global {
  /** For the console and for journeys. */
  var labels: LabelsState;
}
StateManager.register('labels', LabelsState);
