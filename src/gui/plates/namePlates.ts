import type { ObjectEvents } from '../../objects/GameObject';
import { isPlayer, type ZoneObject } from '../../objects/ZoneObject';
import type { EventEmitter, EventMap, Listener, Listeners } from '../../util/EventEmitter';
import { STAFF_BANNER_GAP, STAFF_BANNER_H } from './const';
import { _crestHeld } from './crests/crestClock';
import { crestOf, crestPicture } from './crests/crestOf';
import { NamePlate, type PlateTexture } from './NamePlate';
import { hasGauges } from './rows/gauges';

/** Between two steps of the crests' moving light; milliseconds. */
const STAFF_PULSE_INTERVAL = 50;

const OWN_EVENTS = ['name_changed', 'selected', 'deselected', 'shop_changed', 'legend_changed'] as const;

/** A service or model whose events change what many plates show. Some are replaced while the game runs. */
interface Source {
  find(): EventEmitter | null | undefined;
  readonly events: Readonly<Record<string, Listener>>;
  current?: EventEmitter | null;
}

const source = <Events extends EventMap>(
  find: () => EventEmitter<Events> | null | undefined,
  events: Listeners<Events>,
): Source => ({ find, events: events as Source['events'] });

/** With what hears their objects' own events. */
const plates = new Map<NamePlate, Listener>();
/** The player's level, by which monsters' names are coloured. */
let level: number | undefined;

const crests = { pulsedAt: 0, wereHeld: false, holdGeneration: 0 };

const isMonster = ({ type }: ZoneObject) => type === 'mob';
const isOtherPlayer = ({ type }: ZoneObject) => type === 'char';
const isOwn = (object: ZoneObject) => object === MC;
const repaintPlayers = () => queueAll(isPlayer);

/** One listener each for all plates, and none is removed while its event is being told. */
const SOURCES: Source[] = [
  source(() => GZM.objects, { object_removed: end }),
  source(() => MC?.party, { changed: () => queueAll(isOtherPlayer) }),
  source(() => MC?.clan, { changed: () => queueAll(isOwn) }),
  source(() => LastManStanding, { crowns_changed: repaintPlayers, changed: repaintPlayers }),
  source(() => Duel, { changed: repaintPlayers }),
  source(() => TugOfWar, { teams_changed: repaintPlayers }),
  source(() => KingOfTheDragon, { king_changed: repaintPlayers }),
];

/** Paints the name over a game object, and keeps it up to date for as long as the object is around. */
export function createNamePlate(object: ZoneObject): PlateTexture {
  // Not only at the flush: a screen that lies hidden has none.
  forgetEnded();
  // Painted at once: it may be drawn before the next flush.
  const plate = new NamePlate(object);
  const listener = () => {
    plate.isQueued = true;
  };
  plates.set(plate, listener);
  for (const name of ownEvents(object)) object.on(name, listener);
  followSources();
  return plate.texture;
}

/** Called once per frame, before the plates are drawn: each is painted at most once, whatever has happened. */
export function flushNamePlates(): void {
  followSources();
  forgetEnded();
  // The player changes with every blow, the level hardly ever.
  if (level !== MC?.level) {
    level = MC?.level;
    queueAll(isMonster);
  }
  _pulseCrests(performance.now());
  for (const plate of plates.keys()) {
    if (!plate.isQueued) continue;
    plate.isQueued = false;
    plate.paint();
  }
}

function ownEvents(object: ZoneObject): (keyof ObjectEvents)[] {
  if (object.type === 'local') return [...OWN_EVENTS, 'changed'];
  return hasGauges(object) ? [...OWN_EVENTS, 'hp_changed'] : [...OWN_EVENTS];
}

function queueAll(concerns: (object: ZoneObject) => boolean): void {
  for (const plate of plates.keys()) if (concerns(plate.object)) plate.isQueued = true;
}

/** Only marks the plate: whoever else hears of the removal must not be skipped. */
function end(object: ZoneObject): void {
  for (const plate of plates.keys()) if (plate.object === object) plate.isOver = true;
}

function forgetEnded(): void {
  for (const [plate, listener] of plates) {
    if (!plate.hasEnded()) continue;
    plates.delete(plate);
    for (const name of ownEvents(plate.object)) plate.object.removeEventListener(name, listener);
    plate.texture.dispose();
  }
}

function followSources(): void {
  for (const source of SOURCES) {
    const emitter = source.find();
    if (emitter === source.current) continue;
    for (const [name, listener] of Object.entries(source.events)) {
      source.current?.removeEventListener(name, listener);
      emitter?.on(name, listener);
    }
    source.current = emitter;
  }
}

/** Moves the crests' light on. In a fight they stand still, and each is painted once like that. */
function _pulseCrests(now: number): void {
  if (now - crests.pulsedAt < STAFF_PULSE_INTERVAL) return;
  crests.pulsedAt = now;
  const areHeld = _crestHeld();
  if (areHeld && !crests.wereHeld) crests.holdGeneration++;
  crests.wereHeld = areHeld;
  for (const plate of plates.keys()) {
    const { object } = plate;
    if (!plate.isCrestPlate || !object.pawn?.nameTag?.visible || !crestOf(object)) continue;
    if (areHeld) {
      if (plate.heldIn === crests.holdGeneration) continue;
      // Until its picture is there, it isn't done.
      if (crestPicture(crestOf(object))) plate.heldIn = crests.holdGeneration;
    }
    plate.isQueued = true;
  }
}

/** Pixels by which a crest lifts what its player says. */
function staffPlateLift(object: ZoneObject): number {
  return crestOf(object) && !object.vending ? STAFF_BANNER_H + STAFF_BANNER_GAP : 0;
}

declare global {
  interface UI {
    createNamePlate: typeof createNamePlate;
    flushNamePlates: typeof flushNamePlates;
    staffPlateLift: typeof staffPlateLift;
  }
}
Object.assign(ui, { createNamePlate, flushNamePlates, staffPlateLift });
