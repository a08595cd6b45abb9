/** What came of spending points on stats and skills, and of taking them back. */
import { raisingCost } from '#src/gamedata/character/planStatSpend';
import { SKILL } from '#src/loaders/columns';
import { SKILL_LEARN, STAT_KEYS } from '#src/net/packets/game/character/training';
import type { Session } from '../Session';
import { LIST_PART, type ZoneEvents } from '../types';

/**
 * A result with no entry here gets the general refusal in `onSkillLearned`.
 */
const SKILL_LEARN_ERROR: Readonly<Record<number, string>> = {
  [SKILL_LEARN.ALREADY_KNOWN]: 'You have already learned that skill.',
  [SKILL_LEARN.WRONG_CLASS]: 'Your class cannot learn that skill.',
  [SKILL_LEARN.SKILL_MISSING]: 'You are missing a required skill.',
  [SKILL_LEARN.LEVEL_TOO_LOW]: 'Your level is too low to learn that skill.',
  [SKILL_LEARN.SKILL_LEVEL_TOO_LOW]: 'A required skill is not high enough level.',
  [SKILL_LEARN.NOT_LEARNABLE]: 'That skill cannot be learned.',
  [SKILL_LEARN.NO_POINTS]: 'You do not have enough skill points.',
};

/** By `STAT_KEYS`. */
const STAT_NAMES = ['Strength', 'Dexterity', 'Intelligence', 'Concentration', 'Charm', 'Sensibility'];
/** Raises that come closer than this share one line in the chat. */
const STAT_REPORT_MS = 250;

/** The newest value of each stat that awaits its report. */
const statMsgPending = new Map<number, number>();
/**
 * Shared by all stats and restarted by each raise, so the report waits for a pause: raises at 0,
 * 200 and 400 ms are told together at 650 ms.
 */
let statMsgTimer: ReturnType<typeof setTimeout> | undefined;

/** The echo doesn't say how many points are left. */
export function onStatRaised({ statId, value }: ZoneEvents['add_stat_reply'], { player }: Session): void {
  const key = STAT_KEYS[statId];
  // Leaves before any points are taken, so an unknown stat changes nothing.
  if (!key) {
    console.warn('Received add_stat_reply for unknown stat', statId);
    return;
  }
  // The price depends on the value the stat was raised from: an echo of 16 costs
  // `raisingCost(15)`. That counts each echo as a single step. The floor of 0 keeps a wrong local
  // count from going negative.
  player.statPoints = Math.max(0, player.statPoints - raisingCost(value - 1));
  player.stats[key] = value;
  player.changed();
  // A later value replaces the earlier one under the same stat, so Strength raised to 16 and then
  // 17 is reported once, as 17.
  statMsgPending.set(statId, value);
  clearTimeout(statMsgTimer);
  statMsgTimer = setTimeout(flushStatMessages, STAT_REPORT_MS);
}

function flushStatMessages(): void {
  GCM.system([...statMsgPending].map(([statId, value]) => `${STAT_NAMES[statId]} is now ${value}.`).join(' '));
  dropStatReport();
}

/**
 * Also runs when the session is cleared; otherwise a waiting report could appear in the chat of
 * the next character.
 */
export function dropStatReport(): void {
  clearTimeout(statMsgTimer);
  statMsgPending.clear();
}

export function onReset(reset: ZoneEvents['reset_book_result'], { player }: Session): void {
  // The kind decides which fields are read: kind 0 uses the stats and their points, any other kind
  // the slot range and skill points. The non-null assertions below rest on that.
  if (reset.kind === 0) {
    Object.assign(player.stats, reset.stats);
    player.statPoints = reset.statPoints!;
    GCM.system(`Your stats have been reset. You have ${player.statPoints} stat points to spend.`);
  } else {
    player.skills.removeSlotRange(reset.slotFrom!, reset.slotTo!);
    player.skillPoints = reset.skillPoints!;
    GCM.system(`Your skills have been reset. You have ${player.skillPoints} skill points to spend.`);
  }
  player.changed();
}

export function onSkillList({ result, skills }: ZoneEvents['skill_data'], { player }: Session): void {
  // A long list comes in parts. The first replaces what was held, and the others add to it, so
  // they must arrive after it.
  if (result === LIST_PART.FIRST) player.skills.setSkills(skills);
  else if (result === LIST_PART.MORE) player.skills.appendSkills(skills);
  else console.warn('Received unexpected skill_data result.', result);
}

export function onSkillLearned(reply: ZoneEvents['skill_learn_reply'], session: Session): void {
  if (reply.result !== SKILL_LEARN.OK) {
    GCM.system(SKILL_LEARN_ERROR[reply.result] ?? 'You could not learn that skill.');
    return;
  }
  // The skill is stored even when nothing comes back; a table that isn't loaded, or has no such
  // row, only costs the chat line.
  const skill = takeSkill(reply, session);
  if (skill) GCM.system(`You have learned ${skill.name}.`);
}

export function onSkillRaised(reply: ZoneEvents['skill_level_up_reply'], session: Session): void {
  const skill = takeSkill(reply, session);
  if (skill) GCM.system(`${skill.name} is now level ${skill.level}.`);
}

/** Gives back what the skill table says of it, if anything. */
function takeSkill({ slot, skillIdx, skillPoints }: ZoneEvents['skill_level_up_reply'], { player }: Session) {
  // The reply carries the balance itself, so unlike stat points nothing is computed here.
  player.skillPoints = skillPoints;
  player.skills.updateSkill(slot, skillIdx);
  player.changed();
  const table = GDM.getIfLoaded('skill_data');
  const row = table?.getData(skillIdx);
  return row && { name: table!.getName(skillIdx), level: Number.parseInt(row[SKILL.LEVEL], 10) };
}
