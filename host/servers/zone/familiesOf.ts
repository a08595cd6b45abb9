import type { Accounts } from '../Accounts';
import { duel } from './families/arena/duel';
import { dummies } from './families/arena/dummies';
import { kingOfTheDragon } from './families/arena/kingOfTheDragon';
import { lastManStanding } from './families/arena/lastManStanding';
import { bag } from './families/bag';
import { achievements } from './families/character/achievements';
import { character } from './families/character/character';
import { conduct } from './families/character/conduct';
import { rankings } from './families/character/rankings';
import { training } from './families/character/training';
import { chat } from './families/chat';
import { combat } from './families/combat/combat';
import { profile } from './families/combat/profile';
import { clanChest } from './families/company/clan/clanChest';
import { clanEvent } from './families/company/clan/clanEvent';
import { clanFounding } from './families/company/clan/clanFounding';
import { clanHouse } from './families/company/clan/clanHouse';
import { clanWar } from './families/company/clan/clanWar';
import { invites } from './families/company/invites';
import { party } from './families/company/party';
import { partyFinder } from './families/company/partyFinder';
import { making } from './families/craft/making';
import { smithy } from './families/craft/smithy';
import { tools } from './families/craft/tools';
import { dragonEgg } from './families/escorts/dragonEgg';
import { eggCourier } from './families/escorts/eggCourier';
import { lotto } from './families/fair/lotto';
import { luckySpin } from './families/fair/luckySpin';
import { redLight } from './families/fair/redLight';
import { slotMachine } from './families/fair/slotMachine';
import { tugOfWar } from './families/fair/tugOfWar';
import { carts } from './families/pets/carts';
import { mounts } from './families/pets/mounts';
import { petShop } from './families/pets/petShop';
import { pets } from './families/pets/pets';
import { quests } from './families/quests';
import { bossHunt } from './families/seasons/bossHunt';
import { season } from './families/seasons/season';
import { itemTracker } from './families/staff/itemTracker';
import { pointsTracker } from './families/staff/pointsTracker';
import { staffEdits } from './families/staff/staffEdits';
import { compensation } from './families/trade/compensation';
import { itemMall } from './families/trade/itemMall';
import { shops } from './families/trade/shops';
import { stalls } from './families/trade/stalls/stalls';
import { trade } from './families/trade/trade';
import { unionShop } from './families/trade/unionShop';
import { entry } from './families/zone/entry';
import { objects } from './families/zone/objects';
import type { ZoneFamily } from './types';

/** Every feature of the zone server, a line each. A player is greeted in this order. */
export const familiesOf = (accounts: Accounts): ZoneFamily[] => [
  entry,
  // They say which copy of the map a player joins, before anything there is shown.
  clanHouse,
  dragonEgg,
  character,
  bag,
  quests,
  objects(accounts.clans),
  chat,
  conduct,
  combat,
  training,
  shops,
  trade,
  stalls,
  making,
  smithy,
  tools,
  itemMall,
  unionShop,
  itemTracker(accounts),
  pointsTracker(accounts),
  staffEdits,
  clanFounding,
  achievements,
  compensation(accounts),
  rankings(accounts),
  invites(accounts),
  clanChest,
  clanEvent,
  clanWar,
  party,
  partyFinder,
  pets,
  petShop,
  mounts,
  carts,
  profile,
  bossHunt,
  season,
  redLight,
  tugOfWar,
  eggCourier,
  duel,
  lastManStanding,
  dummies,
  kingOfTheDragon,
  lotto,
  luckySpin,
  slotMachine,
];
