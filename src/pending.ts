/**
 * What isn't built yet, in one place: a stand-in for each service that others already name, taking the plain path.
 * A service that gets built is published from its own file, and its stand-in is deleted here.
 */
export {};

const never = () => false;

/** Named in the start-up order, called by nobody yet. */
const NAMED_ONLY = ['PointsTrackerData'].join(' ').split(' ');

for (const name of NAMED_ONLY) Object.assign(globalThis, { [name]: {} });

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
