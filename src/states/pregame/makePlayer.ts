import type { ZoneEvents } from '../../helpers/dispatch/types';
import { MyCharacter } from '../../objects/MyCharacter';
import { makePlayerModels } from '../../objects/playerModels';

type CharacterData = ZoneEvents['char_data'];

/** What the player has under the same name as the server's record. */
const AS_SENT = [
  ...(['name', 'uniqueTag', 'gender', 'zoneNo', 'reviveZoneNo', 'birthStone', 'hairColor', 'job'] as const),
  ...(['union', 'unionPoints', 'unionTokens', 'rank', 'fame', 'fameG', 'fameB', 'pkFlag'] as const),
  ...(['hp', 'mp', 'level', 'bodySize', 'headSize', 'stamina', 'patHp', 'patCoolTime'] as const),
] satisfies (keyof CharacterData & keyof MyCharacter)[];

/** The local player as the server describes it, with models that are new and as yet empty. */
export function makePlayer(character: CharacterData): MyCharacter {
  const player = new MyCharacter();
  makePlayerModels(player);

  Object.assign(player, Object.fromEntries(AS_SENT.map((field) => [field, character[field]])));
  player.position.set(character.posStart.x, character.posStart.y, 0);
  player.visParts = character.parts;
  player.xp = character.exp;
  player.penaltyXP = character.penalExp;
  player.statPoints = character.bonusPoint;
  player.skillPoints = character.skillPoint;
  Object.assign(player.stats, character.stats);
  player.skills.setSkills(character.skills);
  player.hotIcons.setIcons(character.hotIcons);

  followModels(player);
  return player;
}

function followModels(player: MyCharacter): void {
  player.inventory.on('changed', () => {
    // Every derived figure depends on the worn gear.
    player.changed();
    player.updateWeight();
    player.refreshWeaponGemEffect();
    player.refreshGradeGlow();
  });
  // A passive skill can raise what one carries.
  player.skills.on('changed', () => player.updateWeight());
  // No packet states the speed that a status leaves.
  player.ingStatus.on('changed', () => player.refreshMoveSpeedForStatus());
}
