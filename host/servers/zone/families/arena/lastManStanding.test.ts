/*
 * Plays two short tournaments with different winners, the first of whom is out of the game when
 * the second wins, and checks which crowns a returning player is told of.
 */
import { expect, test } from 'vitest';
import { joinZone } from '#host/servers/testing/joinZone';
import { openVillage } from '#host/servers/testing/openVillage';
import type { Player } from '../../types';
import { TOURNAMENT, Tournament } from './lastManStanding';

const { games, ann, bob } = await openVillage({ speed: 0 });
const { zones } = games.zone;

function playRound(winner: Player, loser: Player): void {
  const round = new Tournament(zones, 1, () => {});
  for (const player of [winner, loser]) round.admit(player);
  // Ends the lobby and then the countdown. Only in the battle does the loser's leaving make the
  // other one the winner.
  for (const _phase of ['lobby', 'countdown']) games.events.next(TOURNAMENT.name);
  round.leave(loser);
  round.end();
  for (const player of [winner, loser]) zones.join(player);
}

test('a champion who was away while another won comes back without the crown', async () => {
  games.accounts.add('cy', 'secret', 0, 'Cy');
  const cy = await joinZone(games, 'cy', 'secret');
  const [first, second, loser] = [ann, bob, cy].map(({ character }) => zones.playerOf(character)!);
  playRound(first, loser);
  zones.dismiss(first);
  playRound(second, loser);
  const { heard, client } = await joinZone(games, 'player', 'secret');
  const crowns = heard.filter(([event]) => event === 'lms_crown').map(([, crown]) => crown);
  // Level 1 belongs to the lowest bracket, hence tier 1. A crown left over from the first round
  // would arrive as a second packet.
  expect(crowns).toEqual([expect.objectContaining({ serverId: second.objectIdx, tier: 1 })]);
  for (const each of [client, cy.client]) each.end();
});
