/*
 * Builds the zone server's client class from a common core and a list of feature modules, then
 * offers it both as an export and as a global. A new family needs its import and an entry in the
 * list, since the import alone does not hand it to assembleClient. The instance type is derived
 * from the assembled class, so it follows the list without a declaration of its own.
 */
import { assembleClient } from './assembleClient';
import { duel } from './game/arena/duel';
import { kingOfTheDragon } from './game/arena/kingOfTheDragon';
import { lastManStanding } from './game/arena/lastManStanding';
import { bag } from './game/bag';
import { achievements } from './game/character/achievements';
import { character } from './game/character/character';
import { conduct } from './game/character/conduct';
import { rankings } from './game/character/rankings';
import { training } from './game/character/training';
import { chat } from './game/chat';
import { combat } from './game/combat/combat';
import { profile } from './game/combat/profile';
import { clanHouse } from './game/company/clanHouse';
import { invites } from './game/company/invites';
import { party } from './game/company/party';
import { partyFinder } from './game/company/partyFinder';
import { craft } from './game/craft';
import { dragonEgg } from './game/escorts/dragonEgg';
import { eggCourier } from './game/escorts/eggCourier';
import { lotto } from './game/fair/lotto';
import { luckySpin } from './game/fair/luckySpin';
import { redLight } from './game/fair/redLight';
import { slotMachine } from './game/fair/slotMachine';
import { tugOfWar } from './game/fair/tugOfWar';
import { GameClientCore } from './game/GameClientCore';
import { mounts } from './game/pets/mounts';
import { pets } from './game/pets/pets';
import { quests } from './game/quests';
import { bossHunt } from './game/seasons/bossHunt';
import { earthquake } from './game/seasons/earthquake';
import { season } from './game/seasons/season';
import { staffEdits } from './game/staff/staffEdits';
import { trackers } from './game/staff/trackers';
import { compensation } from './game/trade/compensation';
import { itemMall } from './game/trade/itemMall';
import { shops } from './game/trade/shops';
import { stalls } from './game/trade/stalls';
import { trade } from './game/trade/trade';
import { entry } from './game/zone/entry';
import { objects } from './game/zone/objects';

/** The packet families of the zone server, one module each. */
export const GameClient = assembleClient(GameClientCore, [
  entry,
  character,
  objects,
  chat,
  conduct,
  quests,
  combat,
  training,
  bag,
  shops,
  trade,
  stalls,
  craft,
  itemMall,
  trackers,
  staffEdits,
  achievements,
  compensation,
  rankings,
  clanHouse,
  party,
  partyFinder,
  invites,
  pets,
  mounts,
  profile,
  bossHunt,
  season,
  earthquake,
  redLight,
  tugOfWar,
  dragonEgg,
  eggCourier,
  duel,
  lastManStanding,
  kingOfTheDragon,
  lotto,
  luckySpin,
  slotMachine,
]);
/** The client of the zone server, from the choice of a character until the player leaves the game. */
export type GameClient = InstanceType<typeof GameClient>;

/**
 * Only var declares a property of globalThis for the type checker; let or const would not. The
 * type goes through an import of this very module because the bare name would refer to the
 * variable being declared.
 */
declare global {
  var GameClient: typeof import('./GameClient').GameClient;
}
// Runs when the module is first loaded, so code that uses the global instead of the import must
// run after that.
globalThis.GameClient = GameClient;
