import type { QuestTarget } from './types';
import { _huntForMobs, npcTarget } from './whereabouts';
import { npcName, questEntry, zoneName } from './wording';

/** Something that can be pointed at, under one lower-case form of its name. */
export interface Candidate {
  kind: 'npc' | 'mob' | 'zone';
  id: number;
  key: string;
}

const SHORTEST_NAME = 3;
/** "[Elder] Ondra": no quest writes the title. */
const TITLE = /^\s*\[[^\]]*\]/;

/** The guide's last resort: many quests say where to go only in words, so these are searched for the world's names. */
export class TextTargets {
  _textCandidates: Candidate[] | null = null;
  /** Only the match is kept: where it is, and whether that is here, changes as the player moves. */
  readonly _textMatchCache = new Map<number, Candidate | null>();

  _textTarget(questID: number): QuestTarget | null {
    if (!this._textMatchCache.has(questID)) {
      const [candidates, entry] = [this.textCandidates(), questEntry(questID)];
      if (!candidates || !entry) return null;
      const words = [entry.text, entry.comment, entry.quest1, entry.quest2].join('  ');
      this._textMatchCache.set(questID, bestMatch(words, candidates));
    }
    return _targetFor(this._textMatchCache.get(questID));
  }

  /** None until all their tables have come. */
  textCandidates(): Candidate[] | null {
    if (this._textCandidates) return this._textCandidates;
    const [data, zones] = [GDM.getIfLoaded('quest_targets'), GDM.getIfLoaded('list_zone')];
    const hasNames = (['list_npc', 'npc_names', 'zone_names'] as const).every((key) => GDM.getIfLoaded(key));
    if (!data || !zones || !hasNames) return null;

    const placed = (table: Record<number, unknown[] | undefined>) =>
      Object.entries(table).flatMap(([id, places]) => (places?.length ? Number(id) : []));
    const zoneNumbers = Array.from({ length: zones.rowCount - 1 }, (_, i) => i + 1);
    this._textCandidates = [
      ...placed(data.npcSpots).flatMap((id) => candidatesOf('npc', id, npcName(id))),
      ...placed(data.mobAreas).flatMap((id) => candidatesOf('mob', id, npcName(id))),
      ...zoneNumbers.flatMap((id) => candidatesOf('zone', id, zoneName(id))),
    ];
    return this._textCandidates;
  }
}

function candidatesOf(kind: Candidate['kind'], id: number, name: string | null): Candidate[] {
  const plain = name?.replace(TITLE, '').trim() ?? '';
  return plain.length < SHORTEST_NAME ? [] : nameForms(lowerCase(plain)).map((key) => ({ kind, id, key }));
}

/** Letters that would grow stay as they are, so that positions hold in both texts. */
function lowerCase(words: string): string {
  return words.replace(/./gsu, (letter) =>
    letter.toLowerCase().length === letter.length ? letter.toLowerCase() : letter,
  );
}

/** Quests speak of monsters in the plural. */
function nameForms(name: string): string[] {
  return [name, `${name}s`, `${name}es`, ...(name.endsWith('y') ? [`${name.slice(0, -1)}ies`] : [])];
}

const isWordChar = (character: string): boolean => /[a-z0-9]/.test(character);

/** Whole words with a capital letter only; -1 for none. */
function lastMentionAt(words: string, lower: string, key: string): number {
  let last = -1;
  for (let at = lower.indexOf(key); at >= 0; at = lower.indexOf(key, at + 1)) {
    const standsAlone = !isWordChar(lower[at - 1] ?? ' ') && !isWordChar(lower[at + key.length] ?? ' ');
    if (standsAlone && /[A-Z]/.test(words[at])) last = at;
  }
  return last;
}

/** The last name is the next step, those before it are the story so far. "See Ada in Amberholt" still means Ada. */
function bestMatch(words: string, candidates: readonly Candidate[]): Candidate | null {
  const lower = lowerCase(words);
  const mentioned = candidates
    .map((candidate) => ({ candidate, at: lastMentionAt(words, lower, candidate.key) }))
    .filter(({ at }) => at >= 0)
    .sort((a, b) => b.at - a.at)
    .map(({ candidate }) => candidate);
  return mentioned.find(({ kind }) => kind !== 'zone') ?? mentioned[0] ?? null;
}

function _targetFor(candidate?: Candidate | null): QuestTarget | null {
  const target = candidate && place(candidate);
  return target ? { ...target, inferred: true } : null;
}

function place({ kind, id }: Candidate): QuestTarget | null {
  if (kind === 'npc') return npcTarget(id, false);
  if (kind === 'mob') return _huntForMobs([{ id, name: npcName(id) }]);
  const label = zoneName(id);
  // A zone is no spot: even the player's own must not draw a trail to 0, 0.
  return label ? { kind: 'location', label, x: 0, y: 0, zoneNo: id, sameZone: false, ready: false } : null;
}
