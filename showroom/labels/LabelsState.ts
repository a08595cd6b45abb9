/** Names, gauges, balloons and blows over a bright and a dark world, in every weather, and the portals of gates. */
import * as THREE from 'three';
import { WEATHER, type WeatherKind } from '#src/helpers/sky/weather/rollWeather';
import { MAP_ORIGIN } from '#src/maps/const';
import type { Pawn } from '#src/pawns/Pawn';
import { State } from '#src/states/State';
import { Bench } from '../props/Bench';
import { whenTablesAreThere } from '../props/extras';
import { HOURS } from '../props/HOURS';
import { Meadow } from '../props/Meadow';
import { cast } from './cast';

const SKIES: Readonly<Record<string, WeatherKind>> = { Clear: WEATHER.NONE, Rain: WEATHER.RAIN, Snow: WEATHER.SNOW };
const SEASONS = { None: 0, Autumn: 1, Halloween: 2 };
const NAMES = { All: 'all', Target: 'target', Off: 'off' };
const BATS_WEATHER_TYPE = 7;
/** Seconds between two volleys. */
const VOLLEY = 1.7;

export class LabelsState extends State {
  /**
   * Undefined until the tables are there; `update` does nothing before that.
   */
  cast: ReturnType<typeof cast> | undefined;
  #meadow!: Meadow;
  #sinceVolley = 0;
  #sky: WeatherKind = WEATHER.NONE;
  /**
   * SeasonEvent is given this very map in `#openWorld`, so a season has to be set by changing its
   * contents, not by putting another map here.
   */
  readonly #events = new Map<number, { running: boolean }>();

  override enter(): void {
    this.#openWorld();
    const bench = new Bench();
    bench.hours();
    bench.choices('Weather', SKIES, (kind) => this.setSky(kind));
    bench.choices('Season', SEASONS, (event) => this.setSeason(event));
    bench.choices('Names of monsters', NAMES, (mode) => Settings.set('nameplateMode', mode));
    globalThis.labels = this;
    whenTablesAreThere(() => {
      this.cast = cast();
      GZM.pawns = [...this.cast.people, ...this.cast.things];
      for (const { rootObj } of GZM.pawns) scene.add(rootObj);
      document.body.dataset.ready = 'true';
    });
  }

  override update(delta: number): void {
    if (!this.cast) return;
    // Places everyone anew on each frame, so a resized window takes effect at once.
    this.#frame(this.cast.people, this.cast.things);
    this.#meadow.update(delta);
    for (const pawn of GZM.pawns) pawn.update(delta);
    this.#sinceVolley += delta;
    if (this.#sinceVolley < VOLLEY) return;
    this.#sinceVolley = 0;
    this.strike();
    this.cast.talk();
  }

  setSky(kind: WeatherKind): void {
    this.#sky = kind;
    // Without an epoch Weather has to roll again, and the `_rollWeather` put in by `#openWorld`
    // then picks up the new sky.
    Weather._epoch = null;
  }

  setSeason(event: number): void {
    this.#events.clear();
    // Season 0 stands for none and leaves the map empty.
    if (event) this.#events.set(event, { running: true });
  }

  /** A volley at the target, and what the player gets back. */
  strike(): void {
    const { COLOR, MISS_COLOR } = DamageRender;
    const { target, you } = this.cast!;
    const { owner } = target;
    // Each volley begins with a full gauge.
    owner!.hp = owner!.maxHp;
    // Three blows of 4 to 11 points, sent as events of the owner; the miss and the blow at the
    // player are called on the pawns directly.
    for (let i = 0; i < 3; i++) owner!.emit('damage', 4 + Math.floor(Math.random() * 8), COLOR.DEALT);
    target.newMiss(MISS_COLOR.DEALT);
    you.newDamage(20 + Math.random() * 60, COLOR.TAKEN);
    DamageRender.addGain(250, you._numberPoint(), false);
    DamageRender.addGain(80, you._numberPoint(), true);
  }

  #openWorld(): void {
    const crown = { glyph: '♛', name: 'Dragon King', color: '#ffd24a' };
    // Maren alone gets a crown, all others null. The name has to match the one that `cast` gives
    // her.
    Object.assign(LastManStanding, { crownFor: ({ name }: { name: string }) => (name === 'Maren' ? crown : null) });
    Object.assign(SeasonEvent, { events: this.#events });
    // Reads the sky at the time of the roll, so later choices count. A falsy kind becomes the
    // intensity itself, and other kinds get 1.
    Weather._rollWeather = (epoch) => {
      Object.assign(Weather, { _epoch: epoch, _targetType: this.#sky, _targetIntensity: this.#sky && 1 });
    };
    const gate = (id: number, x: number, y: number) => {
      return { id, srcmap: 1, srcx: MAP_ORIGIN + x, srcy: MAP_ORIGIN + y, radius: 5 };
    };
    // Swaps the contents and keeps the array, so whoever holds TELE_GATES sees these two gates. It
    // comes before `_loadWarpGates`, which is called for the same map.
    TELE_GATES.splice(0, TELE_GATES.length, gate(1, -13, 15), gate(2, 15, 19));
    this.#meadow = new Meadow();
    this.#meadow._loadWarpGates(this.#meadow.mapIdx);
    this.#meadow.addToScene();
    Object.assign(GZM, { inScene: true, map: this.#meadow });
    Settings.set('nameplateMode', 'all');
    Weather.setZone(1, true, BATS_WEATHER_TYPE);
    WorldEnv.syncTime(HOURS.Day);
  }

  /** As near as lets the names stand side by side; on a narrow screen the rows are short. Things lie in front. */
  #frame(people: readonly Pawn[], things: readonly Pawn[]): void {
    const isNarrow = innerWidth < 600;
    const columns = isNarrow ? 2 : 5;
    const [between, behind] = isNarrow ? [3, 5] : [3.8, 7];
    // placeAt gets the pawn's own position as its last argument and writes the result into it, so
    // nothing needs to be assigned.
    const put = ({ rootObj }: Pawn, x: number, y: number) => this.#meadow.placeAt(x, y, 0, rootObj.position);
    // Made for three things, with the second in the middle: on a wide screen they lie at x -4.94,
    // 0 and 4.94.
    things.forEach((thing, i) => {
      put(thing, (i - 1) * between * (isNarrow ? 0.7 : 1.3), -4);
    });
    // A higher window moves the camera back within limits: 570 pixels give 15, while 900 would
    // give more than 23 and stop at 17.
    const distance = THREE.MathUtils.clamp(innerHeight / 38, 12, 17);
    people.forEach((actor, i) => {
      const row = Math.floor(i / columns);
      // Seen between those in front.
      const column = (i % columns) - (columns - 1) / 2 + (row % 2 ? 0.25 : -0.25);
      // Spreads the rows behind by as much as the distance shrinks them, so that the columns keep
      // their spacing on the screen. At a distance of 14, a row 7 further back is set 1.5 times as
      // wide.
      put(actor, column * between * (1 + (row * behind) / distance), row * behind);
    });
    // Follows the player's pawn, and so must come after the people have been placed.
    MC?.position.copy(this.cast!.you.rootObj.position);
    this.#meadow.placeAt(0, -distance, isNarrow ? 9 : 5, camera.position);
    // lookAt works out the turn from `up`, so z has to be made the upward axis first.
    camera.up.set(0, 0, 1);
    camera.lookAt(isNarrow ? this.#meadow.placeAt(0, 6, 1) : this.#meadow.placeAt(0, 3, 2.4));
  }
}

declare global {
  /** For the console and for journeys. */
  var labels: LabelsState;
}
StateManager.register('labels', LabelsState);
