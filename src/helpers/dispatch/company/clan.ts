import { CLAN_HOUSE, CLAN_RULES, RANK } from '#src/gamedata/company/clan/clanRules';
import { askOnce, askToAccept } from '../questions';
import type { Session } from '../Session';
import { setAccountBalances } from '../trade/setAccountBalances';
import type { WorldEvents } from '../types';

/** It comes at the login, on joining, and whenever the clan's points change. */
export function onInfo(info: WorldEvents['clan_info'], { player: { clan, clanHouse } }: Session): void {
  const isAnother = clan.id !== 0 && clan.id !== info.clanId;
  const isNew = isAnother || !clan.exists;
  if (isAnother) clan.clear(true);
  if (isNew) clanHouse.clear();
  clan.setInfo(info);
  if (isNew) clan.requestAll();
}

/** The server takes the fee without telling the new balance. */
export function onCreated(info: WorldEvents['clan_created'], { player }: Session): void {
  const { clan, inventory, name, level, job } = player;
  inventory.setMoney(Math.max(0, inventory.balance() - CLAN_RULES.CREATE_COST));
  clan.setInfo(info);
  clan.setMembers([{ name, rank: RANK.MASTER, channel: 1, level, job, online: true }]);
  GCM.system(`Clan "${info.name}" has been created!`);
  clan.requestAll();
}

export function onInvited({ inviterName }: WorldEvents['clan_invited'], { wn }: Session): void {
  askOnce(`clan ${inviterName}`, () =>
    askToAccept(`${inviterName} has invited you to join their clan`, {
      accept: () => wn.clanAcceptInvite(inviterName),
      decline: () => wn.clanRefuseInvite(inviterName),
    }),
  );
}

export function onInviteRefused({ name }: WorldEvents['clan_invite_refused']): void {
  GCM.system(`${name} declined your clan invitation.`);
}

/** Its first report may tell of a quest that was done long ago, which is no news. */
export function onQuest(quest: WorldEvents['clan_quest'], { player: { clan } }: Session): void {
  if (clan.quest.goal === 0) clan.quest = quest;
  clan.setQuest(quest);
}

export function onLeft({ name }: { name: string }, { player: { clan, clanHouse } }: Session, reason?: 'kicked'): void {
  clan.memberLeft(name, reason);
  // Or the next clan would seem to own this one's house.
  if (!clan.exists) clanHouse.clear();
}

export function onDisorganized(_record: unknown, { player }: Session): void {
  player.clan.disorganized();
  player.clanHouse.clear();
}

export function onHouse({ owned, denyReason, justBought }: WorldEvents['clan_house_state'], { player }: Session): void {
  const { clan, clanHouse, itemMall } = player;
  clanHouse.setOwned(owned, denyReason, justBought);
  // The Master pays the Diamonds, and isn't told the new balance.
  if (justBought && clan.rank >= RANK.MASTER && itemMall.pointsKnown) {
    setAccountBalances(Math.max(0, itemMall.points - CLAN_HOUSE.PRICE_DIAMONDS));
  }
  // The clan's window shows both models, and listens to this one.
  clan.emit('changed');
}
