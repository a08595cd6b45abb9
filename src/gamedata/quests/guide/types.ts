/** Where to go next. World metres; 0, 0 where there is no spot. */
export interface QuestTarget {
  kind: 'location' | 'hunt' | 'npc' | 'boss' | 'egg' | 'gate' | 'nest';
  label: string;
  x: number;
  y: number;
  /** 0 for somebody who is known by name only. */
  zoneNo: number;
  /** Only such a target has a distance, a pin on the map and a trail. */
  sameZone: boolean;
  /** Going there, or talking to them, would move the quest on now. */
  ready: boolean;
  /** Of a hunting ground; 0 for a monster in sight. */
  radius?: number;
  /** A monster that stands there now. */
  live?: boolean;
  /** Guessed from the quest's wording. */
  inferred?: boolean;
}

/** What the tracker follows. An event holds no slot of the log, and brings its own name. */
export interface TrackedQuest {
  questID: number;
  slot: number;
  name?: string;
  target: QuestTarget | null;
}

/** A row of the NPC table. */
export interface MobReference {
  id: number;
  name: string | null;
}

export interface Objective {
  kind: 'collect' | 'kill' | 'progress';
  label: string;
  have: number;
  need: number;
  done: boolean;
}

export interface CurrentObjective extends Omit<Objective, 'kind'> {
  kind: Objective['kind'] | 'turnin' | 'unknown';
  /** `have` and `need` mean something. */
  counted: boolean;
  /** False where the scripts state nothing to measure: such a quest never reads as done. */
  known: boolean;
  /** Its place among the `total` objectives, from 0. */
  index: number;
  total: number;
}
