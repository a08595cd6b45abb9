/**
 * What is forgotten, and when. The player's models need no line here: each character gets new ones. What lives as long
 * as the page, and remembers an object's index or something of a character, does.
 */
import { MountData } from '../../gamedata/pets/MountData';
import { dropStatReport } from './character/training';
import { spareAll } from './combat/death';
import { forgetPets } from './pets/pets';
import { closeSessionWindows, closeZoneWindows } from './questions';
import { dropOfflineSales } from './trade/stallNews';

/** On the way to another zone, where all indexes are dealt anew; and at the end of a session. */
const WITH_THE_ZONE: (() => void)[] = [
  // Before its window, which would cancel it towards an index of the old zone.
  () => MC?.trade.leaveZone(),
  () => MC?.vendShop.end(),
  closeZoneWindows,
  spareAll,
  () => LastManStanding.clearCrowns(),
  () => BossHunt.clearRanking(),
  () => GZM.setCenterObject(null),
  () => StateManager.get('game').leaveZone(),
  () => MC?.skills.clearQueuedSkill(),
];

/** Another character may come next. */
const WITH_THE_SESSION: (() => void)[] = [
  closeSessionWindows,
  dropStatReport,
  () => (GCM.unheard.length = 0),
  () => MountData.reset(),
  dropOfflineSales,
  () => DragonEgg.reset(),
  () => Duel.reset(),
  () => LastManStanding.reset(),
  () => KingOfTheDragon.reset(),
  () => BossHunt.reset(),
  () => SeasonEvent.reset(),
  () => EggCourier.reset(),
  forgetPets,
  () => LottoData.forgetTickets(),
  () => SlotMachineData.stopWaiting(),
  () => PartyFinder.clear(),
  () => Rankings.reset(),
  () => GZM.close(),
  () => (NetManager.world = undefined),
];

export function clearZone(): void {
  for (const clear of WITH_THE_ZONE) clear();
}

export function clearSession(): void {
  clearZone();
  for (const clear of WITH_THE_SESSION) clear();
}
