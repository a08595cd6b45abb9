/*
 * Answers a player who asks for the dragon egg escort: a running escort or a cooldown gets a plain
 * notice, and otherwise the terms appear with a start button that sends the join request.
 */
import { askInZone } from '#src/helpers/dispatch/questions';

/** The egg master's question, from which alone a run starts. Whether this party may, the server judges. */
export function dragonEggEscortOffer(): void {
  if (DualClient.refuseEvent('Dragon Egg Escort')) return;
  // The reply comes too late for the checks below, which judge by what the model already holds.
  netGame?.eggRequestState();
  if (DragonEgg.active) {
    askInZone('Your team is already on a Dragon Egg run.');
  } else if (DragonEgg.cooldownMsLeft() > 0) {
    const wait = DragonEgg.formatWait(DragonEgg.cooldownMsLeft() / 1000);
    askInZone(`You delivered a dragon egg recently. You can run the escort again in ${wait}.`);
  } else {
    // A second screen may have been opened while the question stood.
    const start = () => DualClient.refuseEvent('Dragon Egg Escort') || netGame?.eggJoin();
    askInZone(terms(), ['Start', 'Cancel']).on('start', start).stayNearServiceNpc();
  }
}

function terms({ minPlayers, maxPlayers, winTokens } = DragonEgg): string {
  // Equal limits of 4 read '4', while 2 and 5 read '2-5'. When `maxPlayers` is 0, the text below
  // names no size at all.
  const size = minPlayers === maxPlayers ? maxPlayers : `${minPlayers}-${maxPlayers}`;
  return [
    'Carry a dragon egg through the Dragon Arena to its nest on the throne. ',
    'Your party gets an arena of its own, and everyone fights with the same stats -- gear and buffs are set aside. ',
    maxPlayers > 0 ? `For a party of ${size}, started by the party leader. ` : 'The party leader starts it. ',
    winTokens > 0 ? `A delivery pays ${winTokens} Union Tokens each. ` : '',
    'Start now? Your whole party will be taken to the arena.',
  ].join('');
}

declare global {
  interface UI {
    dragonEggEscortOffer: typeof dragonEggEscortOffer;
  }
}
ui.dragonEggEscortOffer = dragonEggEscortOffer;
