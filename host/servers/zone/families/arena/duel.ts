import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import * as packets from '#src/net/packets/game/arena/duel';
import { purse } from '#src/net/packets/game/bag';
import type { Player, ZoneFamily } from '../../types';

const BOUNDS = { minStake: 100, maxStake: 1_000_000 };
const ANSWER_SECONDS = 30;
/** Preparing, counting down and fighting, in seconds. */
const PHASES = [5, 5, 60];

const DENIED = { GONE: 2, BUSY: 4, THEY_ARE_BUSY: 5, STAKE: 6, POOR: 7, THEY_ARE_POOR: 8, DECLINED: 11 } as const;
const END = { DRAW: 2, FORFEIT: 3 } as const;
const OUTCOME = { DRAW: 0, WON: 1, LOST: 2 } as const;

interface Fight {
  fighters: [Player, Player];
  /** Paid by both when it begins. */
  stake: number;
}

const fights = new WeakMap<Player, Fight>();
const challenges = new WeakMap<Player, { target: Player; stake: number; until: number }>();

const deny = (player: Player, reason: number) => player.push(packets.duelDenied, { reason, ...BOUNDS });
const tellPurse = (player: Player) => player.push(purse, { money: player.character.bag.purse });

function enterPhase(fight: Fight, phase: number) {
  const seconds = PHASES[phase - 1];
  if (!seconds) return end(fight, END.DRAW);
  const serverNow = unixTime();
  for (const player of fight.fighters) {
    const rival = fight.fighters.find((other) => other !== player)!;
    player.push(packets.duelState, {
      ...{ phase, stake: fight.stake, serverNow, phaseEndsAt: serverNow + seconds },
      ...{ opponentIdx: rival.objectIdx, opponentName: rival.character.name },
    });
  }
  const [one] = fight.fighters;
  one.zones.later(seconds * 1000, () => fights.get(one) === fight && enterPhase(fight, phase + 1));
}

/** The winner takes both stakes; without one, both get their own back. */
function end(fight: Fight, reason: number, winner?: Player): void {
  const pot = 2 * fight.stake;
  for (const player of fight.fighters) {
    fights.delete(player);
    player.character.bag.money += winner ? (player === winner ? pot : 0) : fight.stake;
    const outcome = winner ? (player === winner ? OUTCOME.WON : OUTCOME.LOST) : OUTCOME.DRAW;
    player.push(packets.duelResult, { outcome, reason, pot, winnerName: winner?.character.name });
    player.push(packets.duelState, { serverNow: unixTime() });
    tellPurse(player);
  }
}

function refusal(player: Player, target: Player | undefined, stake: number): number | undefined {
  if (!target) return DENIED.GONE;
  if (fights.has(player)) return DENIED.BUSY;
  if (fights.has(target)) return DENIED.THEY_ARE_BUSY;
  if (stake < BOUNDS.minStake || stake > BOUNDS.maxStake) return DENIED.STAKE;
  if (stake > player.character.bag.money) return DENIED.POOR;
  if (stake > target.character.bag.money) return DENIED.THEY_ARE_POOR;
}

/** The challenge that a player answers, which is then closed. */
function takeChallenge(player: Player, fromIdx: number) {
  const challenger = player.zones.playerNear(player, fromIdx);
  const challenge = challenger && challenges.get(challenger);
  if (challenge?.target !== player || challenge.until < unixTime()) return undefined;
  challenges.delete(challenger!);
  return { challenger: challenger!, stake: challenge.stake };
}

/** Two players fight for a stake. Time ends it, or one who leaves. */
export const duel: ZoneFamily = {
  leave(player) {
    const fight = fights.get(player);
    const rival = fight?.fighters.find((other) => other !== player);
    if (fight) end(fight, END.FORFEIT, rival);
  },

  answers: [
    serve(packets.duelChallenge, (player: Player, { targetIdx, stake }) => {
      const target = player.zones.playerNear(player, targetIdx);
      const reason = refusal(player, target, stake);
      if (reason) return deny(player, reason);
      const serverNow = unixTime();
      const until = serverNow + ANSWER_SECONDS;
      challenges.set(player, { target: target!, stake, until });
      const fromName = player.character.name;
      target!.push(packets.duelInvite, { fromIdx: player.objectIdx, fromName, stake, serverNow, expiresAt: until });
    }),

    serve(packets.duelDecline, (player: Player, { fromIdx }) => {
      const answered = takeChallenge(player, fromIdx);
      if (answered) deny(answered.challenger, DENIED.DECLINED);
    }),

    serve(packets.duelAccept, (player: Player, { fromIdx }) => {
      const answered = takeChallenge(player, fromIdx);
      if (!answered) return;
      const { challenger, stake } = answered;
      const reason = refusal(challenger, player, stake);
      if (reason) return deny(challenger, reason);
      const fight: Fight = { fighters: [challenger, player], stake };
      for (const fighter of fight.fighters) {
        fighter.character.bag.pay(stake);
        tellPurse(fighter);
        fights.set(fighter, fight);
      }
      enterPhase(fight, 1);
    }),
  ],
};
