/*
 * Runs the game's zones behind a packet server. A connection first trades its ticket for an
 * account and a character and is then greeted by the zones; later packets go to the answers of the
 * families, each wrapped by whatever watch functions the families have. The clock starts with
 * listen and stops with close.
 */
import { connect, connectReply } from '#src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { PacketServer, welcome } from '../PacketServer';
import { ConnectedPlayer } from './beings/ConnectedPlayer';
import { familiesOf } from './familiesOf';
import { passTime } from './passTime';
import { RunningZones } from './RunningZones';

export interface ZoneOptions {
  /** How fast time passes in the zones; at 0 it stands still until somebody calls their `tick`. */
  speed?: number;
  /** Chance, from 0 to 1. */
  random?: () => number;
}

/** The server that plays the game: the zones and everything in them. */
export class ZoneServer extends PacketServer<ConnectedPlayer> {
  readonly zones: RunningZones;
  readonly #speed: number;
  /**
   * Does nothing until listen replaces it, so close can call it even on a server that never
   * listened.
   */
  #stopTime = () => {};

  constructor(accounts: Accounts, { speed = 1, random }: ZoneOptions = {}) {
    const families = familiesOf(accounts);
    const zones = new RunningZones(families, accounts.clans, random);
    super(
      [
        welcome(connect, (player, { transferKey, digest }) => {
          const ticket = accounts.takeTicket(transferKey, digest);
          // A second handshake on a known connection ends it too, before the account or character
          // it already has is overwritten.
          if (!ticket?.character || player.isKnown) return player.end();
          zones.dismissAccount(ticket.account);
          player.account = ticket.account;
          player.character = ticket.character;
          player.isKnown = true;
          player.push(connectReply, {});
          zones.greet(player);
        }),
        ...families
          .flatMap(({ answers }) => answers)
          .map((answer) => families.reduce((watched, family) => family.watch?.(watched) ?? watched, answer)),
      ],
      (socket) => new ConnectedPlayer(socket, zones),
      (player) => zones.quit(player),
    );
    // The callbacks above use the local zones, because this can't be touched before super returns.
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
