import type { Session } from '../Session';
import { LIST_PART, type ZoneEvents } from '../types';

let statMsgTimer: ReturnType<typeof setTimeout> | undefined;

export function dropStatReport(): void {
  clearTimeout(statMsgTimer);
}

export function onSkillList({ result, skills }: ZoneEvents['skill_data'], { player }: Session): void {
  if (result === LIST_PART.FIRST) player.skills.setSkills(skills);
  else if (result === LIST_PART.MORE) player.skills.appendSkills(skills);
  else console.warn('Received unexpected skill_data result.', result);
}
