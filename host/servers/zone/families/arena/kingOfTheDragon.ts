/*
 * Passes the arena's packets and the zone's events on to the lobby that belongs to the player's
 * zones, or to the match in which that lobby finds the player. It keeps no state of its own, and
 * whoever is in no match is skipped or told about the queue instead.
 */
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/arena/kingOfTheDragon';
import { TICK_MS } from '../../const';
import type { Player, ZoneFamily } from '../../types';
import { lobbyOf } from './throne/Lobby';

const matchOf = (player: Player) => lobbyOf(player.zones).matchOf(player);
const withdraw = (player: Player) => lobbyOf(player.zones).withdraw(player);
/**
 * The flag is true when the player asks to go, and false when they are leaving the zone or the
 * game anyway.
 */
const goHome = (player: Player) => matchOf(player)?.dismiss(player, true);

/** Vado za rad Izudur: four fight for the Dragon Throne, and others watch. */
export const kingOfTheDragon: ZoneFamily = {
  tick: (zones) => lobbyOf(zones).tick(TICK_MS),
  join: (player) => matchOf(player)?.hear(player),
  leave: (player) => matchOf(player)?.dismiss(player, false),
  quit(player) {
    // Perhaps on the way to the arena, and so in no zone to leave.
    matchOf(player)?.dismiss(player, false);
    // The leave hook does not do this, so a mere change of zone does not withdraw anybody.
    withdraw(player);
  },

  answers: [
    serve(packets.kotdRequestState, (player) => {
      const match = matchOf(player);
      if (match) match.hear(player);
      else lobbyOf(player.zones).tellQueue(player);
    }),
    serve(packets.kotdQueueAsk, (player) => lobbyOf(player.zones).tellQueue(player)),
    serve(packets.kotdRegister, (player, { category }) => lobbyOf(player.zones).register(player, category)),
    serve(packets.kotdCancel, withdraw),
    serve(packets.kotdAccept, (player) => lobbyOf(player.zones).accept(player)),
    serve(packets.kotdDecline, withdraw),
    serve(packets.kotdLeave, goHome),
    serve(packets.kotdWatchAsk, (player) => lobbyOf(player.zones).tellMatches(player)),
    serve(packets.kotdWatch, (player, { arena }) => lobbyOf(player.zones).watch(player, arena)),
    serve(packets.kotdWatchFollow, (player, { index }) => {
      const watchers = matchOf(player)?.watchers;
      // Only somebody already watching can choose whom to follow; from a fighter this is ignored.
      if (watchers?.has(player)) watchers.set(player, index);
    }),
    serve(packets.kotdWatchStop, (player) => matchOf(player)?.watchers.has(player) && goHome(player)),
  ],
};
