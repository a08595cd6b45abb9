/**
 * What isn't built yet, in one place: a stand-in for each service that others already name, taking the plain path.
 * A service that gets built is published from its own file, and its stand-in is deleted here.
 */
import type { GroundPoint, MapScene } from './maps/types';
import type { ZoneObject } from './objects/ZoneObject';
import { EventEmitter } from './util/EventEmitter';

const never = () => false;

/** Named in the start-up order, called by nobody yet. */
const NAMED_ONLY = ['PointsTrackerData'].join(' ').split(' ');

for (const name of NAMED_ONLY) Object.assign(globalThis, { [name]: {} });

/** Events with fighting rules of their own: none is on. */
declare global {
  var TugOfWar: EventEmitter & {
    active: boolean;
    readonly ARENA_MAP: number;
    readonly TEAM: { readonly NONE: number };
    combatLive(): boolean;
    canAttackObjective(target: ZoneObject, notify: boolean): boolean;
    /** One of `TEAM`. */
    teamFor(player: ZoneObject): number;
    teamInfo(team: number): { name: string; color: string };
  };
}
globalThis.TugOfWar = Object.assign(new EventEmitter(), {
  active: false,
  ARENA_MAP: 87,
  TEAM: { NONE: 0 },
  combatLive: () => false,
  canAttackObjective: never,
  teamFor: () => 0,
  teamInfo: () => ({ name: '', color: '' }),
});

/** What events put on a map: nothing. */
declare global {
  var TugOfWarGuide: new () => MapScene;
  var RedLightGuide: new () => MapScene;
  var RedLight: {
    isRunner(): boolean;
    isRacing(): boolean;
    startLine: GroundPoint | null;
    finishLine: GroundPoint | null;
  };
}
class EmptyScene implements MapScene {
  sync(): void {}
  clear(): void {}
}
globalThis.TugOfWarGuide = globalThis.RedLightGuide = EmptyScene;
globalThis.RedLight = { isRunner: never, isRacing: never, startLine: null, finishLine: null };

/** The staff's editors: none opens. */
declare global {
  var GateEditor: { enabled: boolean; setEnabled(on: boolean): void; noteServerUpdate(): void };
  var GemEditor: { setEnabled(on: boolean): void; noteServerUpdate(slot: number, model: number): void };
  var NpcEditor: {
    setEnabled(on: boolean): void;
    noteResult(result: { objectIdx: number; ok: boolean; x: number; y: number; dir: number }): void;
  };
}
globalThis.GemEditor = { setEnabled() {}, noteServerUpdate() {} };
globalThis.GateEditor = { enabled: false, setEnabled() {}, noteServerUpdate() {} };
globalThis.NpcEditor = { setEnabled() {}, noteResult() {} };

/** The free camera: it never flies. */
declare global {
  var FreeCam: {
    /** Whether the free camera hides the interface, and with it every name plate. */
    platesHidden(): boolean;
    /** In either of its modes, and in the one that flies. */
    isActive(): boolean;
    isCamera(): boolean;
    exit(): void;
  };
}
globalThis.FreeCam = { platesHidden: never, isActive: never, isCamera: never, exit() {} };
