/*
 * Keeps the state of the player's clan in one long-lived model, registered as the `clan` player
 * model. Clan records are merged by `setInfo`, while roster, skills and quest are replaced whole
 * or altered by their own methods. Changes end in a `changed` event, after the fields are set, so
 * a listener reads the new values; some also put a line in the chat. Losing the clan goes through
 * `clear`, which resets the fields but keeps the object and its listeners.
 */
import { isSameName } from '#src/helpers/chat/mentions';
import type { ClanMember } from '#src/net/packets/world/company/clan';
import { addPlayerModel } from '#src/objects/playerModels';
import { EventEmitter } from '#src/util/EventEmitter';
import { CLAN_RULES, getMemberCap, getRankName, RANK } from './clanRules';

/** What stands in a field that a partial record doesn't fill. */
const UNFILLED_COUNT = 0xcccccccc;

const NO_CLAN = {
  exists: false,
  id: 0,
  name: '',
  slogan: '',
  news: '',
  grade: 0,
  rank: 0,
  back: 0,
  logo: 0,
  cp: 0,
  rankingPoints: 0,
  rewardPoints: 0,
  memberCount: 0,
};
/**
 * These fields have no check for a filler value: an empty string or 0 overwrites what was held,
 * and only a missing field keeps it.
 */
const TAKEN_AS_TOLD = ['slogan', 'news', 'grade', 'back', 'logo', 'cp', 'rankingPoints', 'rewardPoints'] as const;

type ClanInfo = Partial<Omit<typeof NO_CLAN, 'exists' | 'id'> & { clanId: number }>;

/** The player's clan, as the world server tells of it. It decides nothing. */
export class ClanData extends EventEmitter<{ changed: [] }> {
  static readonly RANK_MASTER = RANK.MASTER;
  static readonly CREATE_COST = CLAN_RULES.CREATE_COST;
  static readonly CAP_BASE = CLAN_RULES.CAP_BASE;
  static readonly CAP_PER_GRADE = CLAN_RULES.CAP_PER_GRADE;
  static readonly MAX_GRADE = CLAN_RULES.MAX_GRADE;
  static readonly GRADE_COST = CLAN_RULES.GRADE_COST;
  static readonly getRankName = getRankName;
  static readonly getMemberCap = getMemberCap;

  exists!: boolean;
  /** 0 from the founding until the next full record. */
  id!: number;
  name!: string;
  slogan!: string;
  news!: string;
  grade!: number;
  /** The player's own. */
  rank!: number;
  /** The two parts of the clan's mark. */
  back!: number;
  logo!: number;
  /** Clan points. */
  cp!: number;
  rankingPoints!: number;
  rewardPoints!: number;
  memberCount!: number;
  members!: ClanMember[];
  skills!: { id: number; level: number }[];
  quest!: { progress: number; goal: number; completed: boolean };
  /** The server's switch, so it outlasts the clan. */
  skillsEnabled = false;

  constructor() {
    super();
    // This gives the fields declared with `!` their first values, so it must stay in the
    // constructor.
    this.clear(true);
  }

  clear(quiet = false): void {
    // The arrays and the quest are built anew on each call, because `members` is later changed in
    // place and a shared constant would carry old rows over.
    Object.assign(this, NO_CLAN, { members: [], skills: [], quest: { progress: 0, goal: 0, completed: false } });
    if (!quiet) this.emit('changed');
  }

  /** Takes what the record holds, and keeps the rest. */
  setInfo(info: ClanInfo): void {
    // A field left out falls back to the value already held, so the checks below simply store it
    // again.
    const { clanId = this.id, name, rank = this.rank, memberCount = this.memberCount } = info;
    this.exists = true;
    this.id = clanId;
    if (name) this.name = name;
    // A filler such as 0xcccccccc lies far above the Master's 6, so the rank held before stays.
    if (rank <= RANK.MASTER) this.rank = rank;
    if (memberCount !== UNFILLED_COUNT) this.memberCount = memberCount;
    for (const field of TAKEN_AS_TOLD) Object.assign(this, { [field]: info[field] ?? this[field] });
    this.emit('changed');
  }

  setNews(news: string): void {
    this.news = news;
    this.#tell('Clan news has been updated.');
  }

  setSkills(skills: ClanData['skills'], enabled?: boolean): void {
    this.skills = skills;
    // Leaving out `enabled` counts as on; only an explicit false switches the skills off.
    this.skillsEnabled = enabled !== false;
    this.emit('changed');
  }

  hasSkill(id: number): boolean {
    return this.skills.some((skill) => skill.id === id);
  }

  setQuest(quest: ClanData['quest']): void {
    // The old quest is compared before it is replaced, so repeated reports of a completed quest
    // are announced once.
    if (quest.completed && !this.quest.completed) GCM.system('Clan quest complete! The clan earned bonus points.');
    this.quest = quest;
    this.emit('changed');
  }

  setMembers(members: ClanMember[]): void {
    this.members = members;
    this.memberCount = members.length;
    this.emit('changed');
  }

  findMember(name: string): ClanMember | null {
    return this.members.find((member) => isSameName(member.name, name)) ?? null;
  }

  updateMember(member: ClanMember, announceStatus = false): void {
    const { name, rank, channel, level, job, online } = member;
    const held = this.findMember(name);
    // This has to come before the assignment below, which overwrites the old `online` that it
    // compares with.
    if (held && announceStatus && held.online !== online)
      GCM.system(`${name} has gone ${online ? 'online' : 'offline'}.`);
    // A known row is altered in place and keeps its own `name`. An unknown one is appended, and
    // `push` returns the new length: with 4 rows held, the count becomes 5.
    if (held) Object.assign(held, { rank, channel, level, job, online });
    else this.memberCount = this.members.push(member);
    // The player's rank is held both here and in their roster row, so a change to the row is
    // copied over.
    if (name === MC?.name && rank <= RANK.MASTER) this.rank = rank;
    this.emit('changed');
  }

  updateMemberLevel(name: string, level: number, job: number): void {
    const member = this.findMember(name);
    if (!member) return;
    Object.assign(member, { level, job });
    this.emit('changed');
  }

  memberJoined(name: string, inviterName: string): void {
    // A member already in the roster gets no second row, though the chat line still appears. A new
    // row holds placeholder level and job until `updateMember` or `updateMemberLevel` fills them.
    if (!this.findMember(name)) {
      this.memberCount = this.members.push({ name, rank: RANK.FIRST, channel: 1, level: 0, job: 0, online: true });
    }
    this.#tell(`${name} has joined the clan (invited by ${inviterName}).`);
  }

  /** The player's own going is told in the same way. */
  memberLeft(name: string, reason?: 'kicked'): void {
    GCM.system(reason === 'kicked' ? `${name} was kicked from the clan.` : `${name} has left the clan.`);
    if (name === MC?.name) {
      GCM.system('You are no longer in a clan.');
      this.clear();
    } else {
      const gone = this.findMember(name);
      // If nobody matches, `gone` is null and the filter keeps every row. `setMembers` also
      // corrects the count and emits `changed`.
      this.setMembers(this.members.filter((member) => member !== gone));
    }
  }

  setSelfRank(rank: number): void {
    this.rank = rank;
    // The roster may not hold the player yet; then only the model's own rank changes.
    const self = MC && this.findMember(MC.name);
    if (self) self.rank = rank;
    this.#tell(`Your clan rank is now ${getRankName(rank)}.`);
  }

  clanFull(): void {
    GCM.system('That clan is full.');
  }

  levelUp(grade: number): void {
    this.grade = grade;
    this.#tell(`Your clan has reached grade ${grade}!`);
  }

  disorganized(): void {
    GCM.system('The clan has been disorganized.');
    this.clear();
  }

  /** Roster, skills, quest and house come only when they are asked for. */
  requestAll(): void {
    netWorld?.clanRequestMembers();
    netWorld?.clanRequestSkills();
    netWorld?.clanRequestQuest();
    netWorld?.clanRequestHouse();
  }

  #tell(line: string): void {
    GCM.system(line);
    this.emit('changed');
  }
}

declare global {
  var ClanData: typeof import('./ClanData').ClanData;
  interface PlayerModels {
    clan: ClanData;
  }
}
globalThis.ClanData = ClanData;
addPlayerModel('clan', () => new ClanData());
