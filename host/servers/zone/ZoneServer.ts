import { connect, connectReply } from '../../../src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { PacketServer, welcome } from '../PacketServer';
import { achievements } from './achievements';
import { character } from './character';
import { chat } from './chat';
import { clanFounding } from './clanFounding';
import { clanHouse } from './clanHouse';
import { combat } from './combat';
import { compensation } from './compensation';
import { conduct } from './conduct';
import { crafting } from './crafting';
import { dragonEgg } from './dragonEgg';
import { duel } from './duel';
import { eggCourier } from './eggCourier';
import { entry } from './entry';
import { inventory } from './inventory';
import { invites } from './invites';
import { itemMall } from './itemMall';
import { kingOfTheDragon } from './kingOfTheDragon';
import { lastManStanding } from './lastManStanding';
import { lotto } from './lotto';
import { luckySpin } from './luckySpin';
import { mounts } from './mounts';
import { objects } from './objects';
import { Player } from './Player';
import { party } from './party';
import { partyFinder } from './partyFinder';
import { passTime } from './passTime';
import { pets } from './pets';
import { profile } from './profile';
import { quests } from './quests';
import { rankings } from './rankings';
import { redLight } from './redLight';
import { season } from './season';
import { shops } from './shops';
import { slotMachine } from './slotMachine';
import { staffEdits } from './staffEdits';
import { stalls } from './stalls';
import { trackers } from './trackers';
import { trade } from './trade';
import { training } from './training';
import { tugOfWar } from './tugOfWar';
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
  ...[achievements, compensation, rankings(accounts), invites, clanHouse, party, partyFinder, pets, mounts, profile],
  ...[season, redLight, tugOfWar, dragonEgg, eggCourier],
  ...[duel, lastManStanding, kingOfTheDragon, lotto, luckySpin, slotMachine],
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
