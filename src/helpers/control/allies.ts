/** Who is on the player's side, and whom the player can see. */
import { FLAG_ING } from '../../gamedata/combat/statusFlags';
import { isPlayer, type ZoneObject } from '../../objects/ZoneObject';

export function isPartyMember(object: ZoneObject): boolean {
  const party = MC?.party;
  if (!party?.exists || !isPlayer(object)) return false;
  if (object.serverObjectIdx && party.findMemberByIdx(object.serverObjectIdx)) return true;
  // The party may not have learnt a member's index yet.
  return party.members.some(({ name }) => name === object.name);
}

export function isClanMember(object: ZoneObject): boolean {
  return isPlayer(object) && isOwnClan(object.clanId);
}

export function isOwnClan(clanId: number | undefined): boolean {
  return Boolean(clanId) && MC?.clan.exists === true && MC.clan.id === clanId;
}

export function isStealthy({ ingStatus }: Pick<ZoneObject, 'ingStatus'>): boolean {
  return ingStatus ? ingStatus.hasFlag(FLAG_ING.DISGUISE) || ingStatus.hasFlag(FLAG_ING.TRANSPARENT) : false;
}

/** Party members stay visible to each other. */
export function isStealthHidden(object: ZoneObject): boolean {
  return object.type === 'char' && isStealthy(object) && !isPartyMember(object);
}

/** An owner who is out of sight is an ally only by the party's word. */
export function isAlliedSummon(ownerIdx: number | undefined): boolean {
  if (!ownerIdx || !MC) return false;
  if (ownerIdx === MC.serverObjectIdx) return true;
  if (MC.party.exists && MC.party.findMemberByIdx(ownerIdx)) return true;
  const owner = GZM.findByServerObjectIdx(ownerIdx);
  return owner ? isPartyMember(owner) || isClanMember(owner) : false;
}
