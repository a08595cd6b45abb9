import * as THREE from 'three';
import { vi } from 'vitest';
import '#src/helpers/staff/FreeCam';
import '#src/maps/editors/editors';
import '#src/gamedata/escorts/EggCourier';
import '#src/gamedata/seasons/SeasonEvent';
import '#src/effects/escorts/DragonEggWorld';
import '#src/effects/arena/KingOfTheDragonWorld';
import '#src/gamedata/pastimes.list';
import '#src/helpers/views/KotdWatch';
import '#src/audio/testing/silence';
import '#src/gamedata/models.list';
import '#src/helpers/control/GC';
import '#src/objects/objects.list';
import { IngStatus } from '#src/gamedata/combat/IngStatus';
import { FLAG_ING, ING } from '#src/gamedata/combat/statusFlags';
import { serveTables } from '#src/gamedata/testing/serveTables';
import type { MapManager } from '#src/maps/MapManager';
import { CharObject } from '#src/objects/CharObject';
import { GameObjectManager } from '#src/objects/GameObjectManager';
import { MobObject } from '#src/objects/MobObject';
import { MyCharacter } from '#src/objects/MyCharacter';
import { makePlayerModels } from '#src/objects/playerModels';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { EventEmitter } from '#src/util/EventEmitter';

const FRAME_MS = 50;
let clock = 1_000_000;

/** A pawn that does nothing, whatever it is asked. */
const stillPawn = () => new Proxy({}, { get: () => () => {} });

/** The player at the origin of a level land, on a clock that only `pass` moves. It notes what is sent and said. */
export function meadow() {
  // Later than any test before: notices remember when they were given.
  clock += 1_000_000;
  vi.useFakeTimers({ now: clock });
  const sent: [request: string, ...values: unknown[]][] = [];
  const said: string[] = [];
  const note = (request: string, ...values: unknown[]) => sent.push([request, ...values]);
  const map = {
    mapIdx: 1,
    findHighPoint: () => 0,
    findGroundHeight: () => 0,
    rayPickDown: () => null,
    isMoveBlocked: () => false,
    _chunkLoadedAt: () => true,
  } as unknown as MapManager;
  const objects = new GameObjectManager();
  Object.assign(GZM, { map, objects });
  Object.assign(globalThis, {
    netGame: new Proxy({}, { get: (_, request: string) => note.bind(null, request) }),
    GCM: { system: (line: string) => said.push(line) },
    InputManager: new EventEmitter(),
    scene: new THREE.Scene(),
    camera: new THREE.PerspectiveCamera(),
  });
  serveTables({});

  function add<Kind extends ZoneObject>(object: Kind, x: number, fields: Partial<Kind> = {}): Kind {
    Object.assign(object, { serverObjectIdx: objects.objects.length + 1, ...fields });
    object.position.x = x;
    objects.addObject(object);
    return object;
  }
  const player = add(new MyCharacter(map), 0, { name: 'Torv', level: 1 });
  Object.assign(player, { pawn: stillPawn() });
  makePlayerModels(player);
  globalThis.MC = player;
  GZM.setCenterObject(player);

  return {
    map,
    player,
    sent,
    said,
    /** These stand so many metres to the east. */
    monster: (x: number, fields?: Partial<MobObject>) => add(new MobObject(map), x, fields),
    other: (x: number, fields?: Partial<CharObject>) =>
      add(new CharObject(map), x, { name: 'Ann', ingStatus: new IngStatus(), ...fields }),
    /** The values of each request of that name. */
    requests: (name: string) => sent.filter(([request]) => request === name).map(([, ...values]) => values),
    /** Frames in which the player acts, each followed by a step. */
    pass(ms: number, step: (now: number) => void = () => {}): void {
      for (let left = ms; left > 0; left -= FRAME_MS) {
        vi.advanceTimersByTime(FRAME_MS);
        player.update(FRAME_MS / 1000);
        step(Date.now());
      }
    },
  };
}

export type Meadow = ReturnType<typeof meadow>;

/** For so many milliseconds from now, by the status's own timer; the flag stays. */
export function stun({ ingStatus }: MyCharacter, ms: number): void {
  ingStatus.setFlag(FLAG_ING.FAINTING);
  ingStatus.statuses[ING.FAINTING] = { rowIdx: 0, endTime: Date.now() + ms, flat: 0, pct: 0 };
}
