/** What is counted of an account. */
export type Deed =
  | 'kills'
  | 'quests'
  | 'crafts'
  | 'days'
  | 'levels'
  | 'parties'
  | 'bossDamage'
  | 'bosses'
  | 'duels'
  | 'duelWins'
  | 'duelScore';

/** A calendar month of the server, written as 202608. */
export const seasonNow = (now = new Date()): number => now.getFullYear() * 100 + now.getMonth() + 1;
export const today = (): string => new Date().toDateString();

/** In one season, so many wins over the same rival score. */
const WINS_PER_RIVAL = 3;

/** What all characters of an account have done, season by season: the stuff of achievements and leaderboards. */
export class Deeds {
  /** The achievements that were paid, each with its last day. */
  readonly claims = new Map<number, string>();
  readonly #seasons = new Map<number, Season>();
  #lastDay = '';

  note(deed: Deed, amount = 1): void {
    const { counts } = this.#open();
    counts[deed] = (counts[deed] ?? 0) + amount;
  }

  noteVisit(): void {
    if (this.#lastDay !== today()) this.note('days');
    this.#lastDay = today();
  }

  noteLevel(characterId: number): void {
    this.note('levels');
    this.#open().grown.add(characterId);
  }

  noteDuel(rivalAccount: string, hasWon: boolean): void {
    this.note('duels');
    if (!hasWon) return;
    const { beaten } = this.#open();
    const wins = (beaten.get(rivalAccount) ?? 0) + 1;
    beaten.set(rivalAccount, wins);
    this.note('duelWins');
    if (wins <= WINS_PER_RIVAL) this.note('duelScore');
  }

  /** Without a season, of all time. */
  count(deed: Deed, season?: number): number {
    const seasons = season ? [this.#seasons.get(season)] : [...this.#seasons.values()];
    return seasons.reduce((sum, each) => sum + (each?.counts[deed] ?? 0), 0);
  }

  /** How many characters have gained a level. */
  grownIn(season: number): number {
    return this.#seasons.get(season)?.grown.size ?? 0;
  }

  #open(): Season {
    const season = this.#seasons.get(seasonNow()) ?? { counts: {}, grown: new Set(), beaten: new Map() };
    this.#seasons.set(seasonNow(), season);
    return season;
  }
}

interface Season {
  counts: Partial<Record<Deed, number>>;
  /** Character ids. */
  grown: Set<number>;
  /** Wins, by the rival's account. */
  beaten: Map<string, number>;
}
