/*
 * Offers a duel: looks for a reason to refuse, opens a dialog for the stake, and sends the
 * challenge on confirmation. One helper settles beforehand whether the two can duel at all;
 * another judges the stake while it is typed and again on confirming. The purse is read afresh at
 * each check, so money spent while the dialog is open counts.
 */
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { askInZone } from '#src/helpers/dispatch/questions';
import { DUEL_DENIED } from '#src/net/packets/game/arena/duel';
import { isInSight } from '#src/objects/isInSight';
import type { MyCharacter } from '#src/objects/MyCharacter';
import type { ZoneObject } from '#src/objects/ZoneObject';

const purseOf = (player: MyCharacter): number => player.getAbilityValue(ABILTYPE.MONEY);

/** Asks for the stake, and sends the challenge. What is refused here, the server would refuse too. */
export function challengeToDuel(other: ZoneObject, player: MyCharacter): void {
  const refusal = whyNot(other, player);
  if (refusal) {
    GCM.system(refusal);
    return;
  }
  const question = `Challenge <b>${ui.escapeHtml(other.name || 'the player')}</b> to a duel.`;
  const terms = 'Both of you stake the same amount, and the winner takes it all.';
  // whyNot() has turned away a purse below the minimum stake, so the purse can't push the upper
  // bound under the lower one.
  const box = askInZone(`${question}<br>${terms}`, ['Challenge', 'Cancel'], {
    markup: true,
    input: { min: Duel.minStake, max: Math.min(purseOf(player), Duel.maxStake), value: Duel.minStake },
    onInput(stake) {
      const fault = faultOf(stake, player);
      if (fault) return `<span style="color: #ff8080">${fault}</span>`;
      return `Winner takes <b>${Duel.formatRuridu(2 * stake)}</b> ruridu.`;
    },
  });
  box.on('challenge', (stake) => {
    if (faultOf(stake, player)) GCM.system(Duel.denyText(DUEL_DENIED.STAKE));
    else if (!isInSight(other)) GCM.system(Duel.denyText(DUEL_DENIED.GONE));
    else netGame?.duelChallenge(other.serverObjectIdx, stake);
  });
}

function whyNot({ name, level }: ZoneObject, player: MyCharacter): string | undefined {
  if (Duel.isActive()) return 'You are already in a duel.';
  // A missing or zero level skips this check, and a gap equal to the limit passes: with a limit of
  // 10, levels 50 and 60 may duel, 50 and 61 may not.
  if (level && player.level && Math.abs(level - player.level) > Duel.maxLevelDiff) {
    const levels = `you are level ${player.level} and ${name || 'they'} is level ${level}`;
    return `Duels are limited to a ${Duel.maxLevelDiff} level gap -- ${levels}.`;
  }
  if (purseOf(player) >= Duel.minStake) return undefined;
  const [least, purse] = [Duel.minStake, purseOf(player)].map(Duel.formatRuridu);
  return `A duel costs at least ${least} ruridu to stake, and you have ${purse}.`;
}

function faultOf(stake: number, player: MyCharacter): string | undefined {
  // Negated, so that NaN is refused as well; it would slip through both comparisons below.
  if (!(stake >= Duel.minStake)) return `Minimum stake is ${Duel.formatRuridu(Duel.minStake)} ruridu.`;
  if (stake > purseOf(player)) return `You only have ${Duel.formatRuridu(purseOf(player))} ruridu.`;
  return stake > Duel.maxStake ? `Maximum stake is ${Duel.formatRuridu(Duel.maxStake)} ruridu.` : undefined;
}
