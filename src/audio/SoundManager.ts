import type { Object3D } from 'three';
import { SOUND_FILE, ZONE_TABLE } from '../loaders/columns';
import { insist } from '../loaders/transfer/insist';
import { distanceGain, type Place } from './distanceGain';
import { Loop, Loops } from './Loops';
import { Solo } from './Solo';
import { SoundFiles } from './SoundFiles';
import { Voice } from './Voice';
import { ZoneMusic } from './ZoneMusic';

/** Plays of one sound at a time, where the table names no other number. */
const DEFAULT_MAX_PLAYS = 4;
/** What lets a page sound. A finger counts only as it lifts; and a phone takes the leave back at each call. */
const GESTURES = ['mousedown', 'keydown', 'touchend'];

/** A row of the sound table, as a number or as another table's cell. What is none is ignored. */
export type SoundId = number | string | undefined;

interface PlayOptions {
  /** Without one it is a sound of the interface. */
  position?: Place | null;
  volume?: number;
}

interface Graph {
  context: AudioContext;
  /** All but music and solos goes through it. */
  bus: GainNode;
  files: SoundFiles;
}

/** All that is heard: single sounds, sounds that follow an object, the zone's music, and a sound that plays alone. */
export class _SoundManager {
  /** The zone's column of the table of footsteps. */
  zoneType = 0;
  /** Made at the first need; null where the browser has none. */
  #graph: Graph | null | undefined;
  /** Single sounds that load or play, by row or by path. */
  readonly #liveCounts = new Map<number | string, number>();
  readonly #loops = new Loops();
  readonly #music = new ZoneMusic();
  readonly #solo = new Solo();
  #soloRequest = 0;
  #dualHidden = false;

  constructor() {
    for (const name of GESTURES) document.addEventListener(name, () => this.#wake(), { capture: true, passive: true });
    Settings.on('changed:soundVolume', () => this.#setBus());
  }

  play(id: SoundId, options?: PlayOptions): void {
    lookUp(id, (path, row, most) => this.#playOnce(path, row, most, options));
  }

  playPath(path: string, options?: PlayOptions): void {
    if (path) this.#playOnce(path, path, DEFAULT_MAX_PLAYS, options);
  }

  /** Plays a file from wherever the object is: so many times or, with 0, until it is stopped. */
  attachLoop(object: Object3D, path: string, loopCount: number): { stop(): void } {
    const loop = new Loop(object);
    if (path) this.#startLoop(loop, path, loopCount);
    return loop;
  }

  /** A row, until it is stopped. No more of one row are heard at once than the table allows. */
  attachLoopIdx(object: Object3D, id: SoundId): { stop(): void } {
    const loop = new Loop(object);
    lookUp(id, (path, key, most) => {
      loop.cap = { key, most };
      if (!loop.stopped) this.#startLoop(loop, path, 0);
    });
    return loop;
  }

  /** Plays a file of the page, while music and all other sounds fall silent. */
  playSolo(url: string): void {
    const graph = this.#open();
    if (!graph || !url || this.#volume() <= 0) return;
    const request = ++this.#soloRequest;
    graph.files.client(url, (audio) => {
      if (audio && request === this.#soloRequest) this.#solo.play(audio, graph.context.destination, this.#volume());
    });
  }

  /** Takes the zone's row of the zone table. */
  setZone(row: readonly string[]): void {
    this.zoneType = Number.parseInt(row[ZONE_TABLE.STEP_SOUND_TYPE], 10) || 0;
    this.#music.setTracks(row[ZONE_TABLE.DAY_MUSIC] ?? '', row[ZONE_TABLE.NIGHT_MUSIC] ?? '');
  }

  clearZone(): void {
    this.#music.setTracks('', '');
  }

  /** The one of two screens that is behind the other is silent. */
  setDualHidden(hidden: boolean): void {
    if (hidden === this.#dualHidden) return;
    this.#dualHidden = hidden;
    this.#setBus();
    this.#music.setHidden(hidden);
  }

  /** Once a frame, with its seconds. */
  update(delta: number): void {
    if (this.#solo.update(delta)) this.#setBus();
    this.#music.update(delta, Settings.get('musicVolume') * this.#solo.duck);
    this.#loops.update();
  }

  #playOnce(path: string, key: number | string, most: number, { position, volume = 1 }: PlayOptions = {}): void {
    const gain = volume * distanceGain(position);
    const count = (more: number) => this.#liveCounts.set(key, (this.#liveCounts.get(key) ?? 0) + more);
    if (gain <= 0 || (this.#liveCounts.get(key) ?? 0) >= most) return;
    const graph = this.#open();
    if (!graph) return;
    count(1);
    graph.files.data(path, (audio) => {
      // Begun while the page may not sound, they would all be heard together at the first click.
      if (audio && graph.context.state === 'running') new Voice(audio, graph.bus, gain, () => count(-1));
      else count(-1);
    });
  }

  #startLoop(loop: Loop, path: string, times: number): void {
    const graph = this.#open();
    if (!graph) return;
    const arrived = (audio: AudioBuffer) => {
      const wouldPileUp = times > 0 && graph.context.state !== 'running';
      if (!wouldPileUp) this.#loops.start(loop, audio, graph.bus, times);
    };
    // A counted one is over by the time that its file is asked for again.
    insist({ isWanted: () => !loop.stopped, isKept: () => times === 0, arrived }, (done, failed) =>
      graph.files.data(path, (audio) => (audio ? done(audio) : failed(0))),
    );
  }

  #open(): Graph | null {
    if (this.#graph !== undefined) return this.#graph;
    try {
      const context = new AudioContext();
      this.#graph = { context, bus: context.createGain(), files: new SoundFiles(context) };
      this.#graph.bus.connect(context.destination);
      this.#setBus();
    } catch {
      console.warn('SoundManager: Web Audio is not available; sounds disabled.');
      this.#graph = null;
    }
    return this.#graph;
  }

  #volume(): number {
    return this.#dualHidden ? 0 : Settings.get('soundVolume');
  }

  #setBus(): void {
    if (this.#graph) this.#graph.bus.gain.value = this.#volume() * this.#solo.duck;
  }

  #wake(): void {
    const context = this.#graph?.context;
    if (context && context.state !== 'running') context.resume().catch(() => {});
    this.#music.resume();
  }
}

/** Calls back, once the table is there, for a row that names a file. */
function lookUp(id: SoundId, found: (path: string, row: number, most: number) => void): void {
  const row = Number.parseInt(String(id), 10);
  if (!(row > 0)) return;
  GDM.get('file_sound', (table) => {
    const cells = table.row(row);
    const most = Number.parseInt(cells[SOUND_FILE.MAX_PLAYS], 10);
    if (cells[SOUND_FILE.PATH]) found(cells[SOUND_FILE.PATH], row, most > 0 ? most : DEFAULT_MAX_PLAYS);
  });
}

declare global {
  var SoundManager: _SoundManager;
}
globalThis.SoundManager = new _SoundManager();
