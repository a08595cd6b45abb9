import { assembleClient } from './assembleClient';
import { achievements } from './game/achievements';
import { bossHunt } from './game/bossHunt';
import { character } from './game/character';
import { chat } from './game/chat';
import { clanHouse } from './game/clanHouse';
import { combat } from './game/combat';
import { compensation } from './game/compensation';
import { conduct } from './game/conduct';
import { crafting } from './game/crafting';
import { dragonEgg } from './game/dragonEgg';
import { duel } from './game/duel';
import { earthquake } from './game/earthquake';
import { eggCourier } from './game/eggCourier';
import { entry } from './game/entry';
import { GameClientCore } from './game/GameClientCore';
import { inventory } from './game/inventory';
import { invites } from './game/invites';
import { itemMall } from './game/itemMall';
import { kingOfTheDragon } from './game/kingOfTheDragon';
import { lastManStanding } from './game/lastManStanding';
import { lotto } from './game/lotto';
import { luckySpin } from './game/luckySpin';
import { mounts } from './game/mounts';
import { objects } from './game/objects';
import { party } from './game/party';
import { partyFinder } from './game/partyFinder';
import { pets } from './game/pets';
import { profile } from './game/profile';
import { quests } from './game/quests';
import { rankings } from './game/rankings';
import { redLight } from './game/redLight';
import { season } from './game/season';
import { shops } from './game/shops';
import { slotMachine } from './game/slotMachine';
import { staffEdits } from './game/staffEdits';
import { stalls } from './game/stalls';
import { trackers } from './game/trackers';
import { trade } from './game/trade';
import { training } from './game/training';
import { tugOfWar } from './game/tugOfWar';

/** The packet families of the zone server, one module each; the labels name commands in warnings. */
export const GameClient = assembleClient(
  GameClientCore,
  [
    entry,
    character,
    objects,
    chat,
    conduct,
    quests,
    combat,
    training,
    inventory,
    shops,
    trade,
    stalls,
    crafting,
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
  ],
  [
    [0x7e7, 'gate edit'],
    [0x839, 'gem position'],
    [0x831, 'invite'],
    [0x7fe, 'pet'],
    [0x7e2, 'mount'],
    [0x7fb, 'boss hunt'],
    [0x835, 'Season Event'],
    [0x7c9, 'Red Light'],
    [0x7e9, 'Tug-of-War'],
    [0x830, 'Dragon Egg'],
    [0x832, 'Dragon Egg Delivery'],
    [0x7ff, 'duel'],
    [0x7fd, 'Last Man Standing'],
    [0x836, 'Vado za rad Izudur'],
    [0x7e3, 'lotto'],
    [0x7e6, 'lucky spin'],
    [0x7e8, 'slot machine'],
  ],
);
/** The client of the zone server, from the choice of a character until the player leaves the game. */
export type GameClient = InstanceType<typeof GameClient>;

declare global {
  var GameClient: typeof import('./GameClient').GameClient;
}
globalThis.GameClient = GameClient;
