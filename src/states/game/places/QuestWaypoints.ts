import { LOCATION_SCALE } from '#src/constants/questCodes';
import { RESULT_QUEST_REPLY_TRIGGER_FAILED, RESULT_QUEST_REPLY_TRIGGER_SUCCESS } from '#src/constants/serverCodes';
import type { StoredLocation } from '#src/events/triggers/routes';
import type { LocationTrigger } from '#src/events/triggers/TriggerIndex';
import type { GroundPoint } from '#src/maps/types';
import type { EventEmitter } from '#src/util/EventEmitter';
import { isPaused } from '#src/util/isPaused';
import { isWithin } from '#src/util/isWithin';
import { StrToHashKey } from '#src/util/StrToHashKey';

const WAYPOINT_SCAN_INTERVAL_MS = 250;
/** Of the radius: well inside, so that the server, which sees the player a little late, agrees. */
const WAYPOINT_INSIDE_FRACTION = 0.8;
const WAYPOINT_RETRY_MS = 2000;
/** Of one trigger, in one visit of a zone. */
const WAYPOINT_MAX_TRIES = 5;

/** A trigger that was sent, and isn't accepted yet. */
interface Pending {
  hash: number;
  /** Until the reply it is never sent again: some steps count something up. */
  awaiting: boolean;
  tries: number;
  retryAt: number;
}

type Reply = { result: number; triggerHash: number };
type Replies = EventEmitter<{ quest_reply: [Reply] }>;

/** Sends the steps of the player's quests that are taken by going to a place. Only the server's yes makes one done. */
export class QuestWaypoints {
  #client: Replies | null = null;
  #mapIdx = -1;
  /** When each trigger was accepted. The guide reads this very map, so it stops pointing there at once. */
  #fired = new Map<string, number>();
  readonly #pending = new Map<string, Pending>();
  /** The quests of the log, as the last scan saw them. */
  #held: number[] = [];
  #lastScan = 0;

  start(client: Replies | null): void {
    this.#client = client;
    client?.on('quest_reply', this.#onReply);
    // Villagers who are in sight by then look at their markers again.
    GDM.get('quest_scripts', () => MC?.quests.emit('changed'));
  }

  /** Another character may come next, in the same zone. */
  stop(): void {
    this.#client?.removeEventListener('quest_reply', this.#onReply);
    this.#client = null;
    this.#beginVisit(-1);
  }

  #beginVisit(mapIdx: number): void {
    this.#mapIdx = mapIdx;
    this.#fired = new Map();
    this.#pending.clear();
    QuestGuide.setFiredWaypoints(this.#fired);
  }

  update(mapIdx: number, position: GroundPoint, now: number): void {
    if (isWithin(WAYPOINT_SCAN_INTERVAL_MS, this.#lastScan)) return;
    this.#lastScan = now;
    if (mapIdx !== this.#mapIdx) this.#beginVisit(mapIdx);
    const triggersByQuest = GDM.getIfLoaded('quest_scripts')?.locationTriggersByQuest;
    const log = MC?.quests;
    if (!triggersByQuest || !log?.quests) return;
    const left = this.#held.filter((id) => log.findQuestByID(id) < 0);
    for (const id of left) this.#forget(triggersByQuest.get(id));
    this.#held = log.quests.flatMap(({ id }) => id || []);
    for (const id of this.#held) {
      const triggers = triggersByQuest.get(id);
      if (triggers) this.#sendOneOf(triggers, position);
    }
  }

  /** Whoever takes a quest again has to reach its places again. */
  #forget(triggers: readonly LocationTrigger[] = []): void {
    for (const { name } of triggers) {
      this.#fired.delete(name);
      this.#pending.delete(name);
    }
  }

  readonly #onReply = ({ result, triggerHash }: Reply): void => {
    const found = [...this.#pending].find(([, { awaiting, hash }]) => awaiting && hash === triggerHash);
    if (!found) return;
    const [name, pending] = found;
    if (result === RESULT_QUEST_REPLY_TRIGGER_SUCCESS) {
      this.#pending.delete(name);
      this.#fired.set(name, Date.now());
    } else if (result === RESULT_QUEST_REPLY_TRIGGER_FAILED) {
      pending.awaiting = false;
      pending.retryAt = Date.now() + WAYPOINT_RETRY_MS;
      console.log(`[waypoint] ${name} was refused (${pending.tries}/${WAYPOINT_MAX_TRIES})`);
      if (pending.tries >= WAYPOINT_MAX_TRIES) {
        GCM.system('The quest step here could not be completed. Leave this map and come back to try again.');
      }
    }
  };

  /** A quest's triggers at one spot are alternatives: while one is under way, the others wait. */
  #sendOneOf(triggers: readonly LocationTrigger[], position: GroundPoint): void {
    const busy = new Set<string>();
    for (const { name, location } of triggers) {
      if (location.zoneNo !== 0 && location.zoneNo !== this.#mapIdx) continue;
      const spot = `${location.zoneNo}:${location.x}:${location.y}`;
      const firedAt = this.#fired.get(name);
      if (firedAt !== undefined) {
        // The log shows the old step until the state behind the reply has come.
        if (isWithin(WAYPOINT_RETRY_MS, firedAt)) busy.add(spot);
        continue;
      }
      if (busy.has(spot) || !isInReach(location, position)) continue;

      const pending = this.#pending.get(name) ?? { hash: StrToHashKey(name), awaiting: false, tries: 0, retryAt: 0 };
      if (pending.awaiting || isPaused(WAYPOINT_RETRY_MS, pending.retryAt) || pending.tries >= WAYPOINT_MAX_TRIES) {
        busy.add(spot);
      } else if (QF.doQuestTrigger(name, true)[0]) {
        this.#pending.set(name, pending);
        pending.awaiting = true;
        pending.tries++;
        const at = `${position.x.toFixed(1)}, ${position.y.toFixed(1)}`;
        console.log(`[waypoint] ${name} sent at ${at} (${pending.tries}/${WAYPOINT_MAX_TRIES})`);
        return;
      }
    }
  }
}

/** The server measures from whole metres. */
function isInReach({ x, y, radius }: StoredLocation, position: GroundPoint): boolean {
  const distance = Math.hypot(position.x - Math.trunc(x / LOCATION_SCALE), position.y - Math.trunc(y / LOCATION_SCALE));
  return distance < radius * WAYPOINT_INSIDE_FRACTION;
}
