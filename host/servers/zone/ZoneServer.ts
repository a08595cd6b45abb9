import { connect, connectReply } from '../../../src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { PacketServer, welcome } from '../PacketServer';
import { achievements } from './families/achievements';
import { character } from './families/character';
import { chat } from './families/chat';
import { clanFounding } from './families/clanFounding';
import { clanHouse } from './families/clanHouse';
import { combat } from './families/combat';
import { compensation } from './families/compensation';
import { conduct } from './families/conduct';
import { crafting } from './families/crafting';
import { dragonEgg } from './families/dragonEgg';
import { duel } from './families/duel';
import { eggCourier } from './families/eggCourier';
import { entry } from './families/entry';
import { inventory } from './families/inventory';
import { invites } from './families/invites';
import { itemMall } from './families/itemMall';
import { kingOfTheDragon } from './families/kingOfTheDragon';
import { lastManStanding } from './families/lastManStanding';
import { lotto } from './families/lotto';
import { luckySpin } from './families/luckySpin';
import { mounts } from './families/mounts';
import { objects } from './families/objects';
import { party } from './families/party';
import { partyFinder } from './families/partyFinder';
import { pets } from './families/pets';
import { profile } from './families/profile';
import { quests } from './families/quests';
import { rankings } from './families/rankings';
import { redLight } from './families/redLight';
import { season } from './families/season';
import { shops } from './families/shops';
import { slotMachine } from './families/slotMachine';
import { staffEdits } from './families/staffEdits';
import { stalls } from './families/stalls';
import { trackers } from './families/trackers';
import { trade } from './families/trade';
import { training } from './families/training';
import { tugOfWar } from './families/tugOfWar';
import { Player } from './Player';
import { passTime } from './passTime';
import { type ZoneFamily, Zones } from './Zones';

/** A player is greeted in this order. */
const familiesOf = (accounts: Accounts): ZoneFamily[] => [
  entry,
  character,
  inventory,
  quests,
  objects(accounts.clans),
  chat,
  conduct,
  combat,
  training,
  shops,
  trade,
  stalls,
  crafting,
  itemMall,
  trackers(accounts),
  staffEdits,
  clanFounding(accounts),
  achievements,
  compensation,
  rankings(accounts),
  invites,
  clanHouse,
  party,
  partyFinder,
  pets,
  mounts,
  profile,
  season,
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
];

export interface ZoneOptions {
  /** How fast time passes in the zones; at 0 it stands still until somebody calls their `tick`. */
  speed?: number;
  /** Chance, from 0 to 1. */
  random?: () => number;
}

/** The server that plays the game: the zones and everything in them. */
export class ZoneServer extends PacketServer<Player> {
  readonly zones: Zones;
  readonly #speed: number;
  #stopTime = () => {};

  constructor(accounts: Accounts, { speed = 1, random }: ZoneOptions = {}) {
    const families = familiesOf(accounts);
    const zones = new Zones(families, random);
    super(
      [
        welcome(connect, (player: Player, { transferKey, digest }) => {
          const ticket = accounts.takeTicket(transferKey, digest);
          if (!ticket?.character) return player.end();
          for (const other of zones.players) if (other.account === ticket.account) zones.dismiss(other);
          player.account = ticket.account;
          player.character = ticket.character;
          player.isKnown = true;
          player.push(connectReply, {});
          zones.greet(player);
        }),
        ...families.flatMap(({ answers }) => answers),
      ],
      (socket) => new Player(socket, zones),
      (player) => zones.quit(player),
    );
    this.zones = zones;
    this.#speed = speed;
  }

  override async listen(port: number): Promise<void> {
    await super.listen(port);
    this.#stopTime = passTime(this.zones, this.#speed);
  }

  override close(): Promise<void> {
    this.#stopTime();
    return super.close();
  }
}
