/*
 * Makes the local player, the pawns around it and the items before them, and returns them in
 * groups with a `talk` that shows two chat balloons. The global `MC` is filled in before the first
 * pawn is made, since the name plates read it.
 */
import { ITEMTYPE } from '#src/constants/items';
import { MyCharacter } from '#src/objects/MyCharacter';
import { EventEmitter } from '#src/util/EventEmitter';
import { itemPawn, npcPawn, playerPawn } from '../props/extras';

/** Who stands around the player, row by row from the front, and what lies before them. */
export function cast() {
  const me = new MyCharacter();
  // Every plate reads the local player.
  const clan = Object.assign(new EventEmitter(), { name: 'Lakewardens', grade: 3 });
  // Party and clan are bare event emitters with just a few members. findMemberByIdx finds nobody,
  // so no one here is a party member.
  MC = Object.assign(me, { level: 3, party: Object.assign(new EventEmitter(), { findMemberByIdx: () => null }), clan });
  Object.assign(me.stats, { getMaxHp: () => 2360, getMaxMp: () => 980 });

  const you = playerPawn(2, { name: 'Ilse', gender: 1, hp: 1840, mp: 412 }, me);
  const target = npcPawn(1, { selected: true });
  const maren = playerPawn(3, { name: 'Maren', gender: 1, clanName: 'Ferrymen', clanGrade: 4, legendLevel: 57 });
  const tobb = playerPawn(1, { name: 'Old Tobb', clanName: 'Eelers', clanGrade: 6, selected: true });
  // Five in front and five behind, matching rows of five; the order of `people` decides who stands
  // where.
  const front = [npcPawn(5), you, target, maren, npcPawn(1002)];
  const back = [npcPawn(3), npcPawn(6, { isBoss: true, hp: 2200 }), npcPawn(1008), tobb, npcPawn(2, { hp: 12 })];
  const things = [
    itemPawn({ itemType: ITEMTYPE.WEAPON, itemNo: 3 }),
    itemPawn({ itemType: ITEMTYPE.MONEY, money: 340 }),
    itemPawn({ itemType: ITEMTYPE.NATURAL, itemNo: 1, quantity: 12 }),
  ];
  const talk = () => {
    maren.showChatBalloon('The ferry comes at dusk.\nWho is in?');
    tobb.showChatBalloon('Aye.');
  };
  return { you, target, people: [...front, ...back], things, talk };
}
