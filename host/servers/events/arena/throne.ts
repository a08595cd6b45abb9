/*
 * Fills the throne's lobby with cast rivals and, in the usual size, the first person, then plays
 * the rivals once a match forms. Two beats run side by side: a slow one asks for the state for
 * everybody in the company, and a quick one looks for the match, steers the rivals during battle
 * and ends the stage when the match is over.
 */
import { THRONE_SPOT } from '#sampleworld/lands/dragonarena/SPOTS';
import { THRONE } from '#src/net/packets/game/arena/kingOfTheDragon';
import { THRONE_MATCH, THRONE_RADIUS } from '../../zone/families/arena/throne/const';
import { lobbyOf } from '../../zone/families/arena/throne/Lobby';
import type { Match } from '../../zone/families/arena/throne/Match';
import type { EventScript } from '../EventScript';
import { type ScriptedPlayer, THINK_MS } from '../ScriptedPlayer';

const KEEPALIVE_MS = 3000;
/** The fallen wait on their towers for a king to challenge, each for another while: else nobody would ever score. */
const REST_MS = 4000;

export const throne: EventScript = {
  ...THRONE_MATCH,
  about: 'three rivals queue for the Dragon Throne, with the first player; players=4 gives a match to watch',
  players: 3,

  async play(stage) {
    const lobby = lobbyOf(stage.zones);
    const rivals = await stage.cast();
    const [person] = stage.people;
    let match: Match | undefined;
    // Reads the variable at the end, so a match found later is ended too, and none at all does no
    // harm.
    stage.atEnd(() => match?.end());
    stage.every(KEEPALIVE_MS, () => {
      for (const { client } of stage.company) client.kotdRequestState();
    });
    stage.every(THINK_MS, () => {
      // The search repeats on each beat until somebody of the company has a match; from then on
      // that one is kept.
      match ??= stage.company.map(({ player }) => lobby.matchOf(player)).find(Boolean);
      if (match?.isOver) stage.end();
      else if (match?.isBattle) for (const rival of rivals) contend(rival, match);
    });
    // Compares with the script's own three, not with the number asked for: a cast of four leaves
    // the person out.
    if (person && rivals.length === throne.players) {
      lobby.register(person, 0);
      stage.atEnd(() => lobby.withdraw(person));
    }
    for (const { client } of rivals) {
      // Accepts once per open offer; a notice that already counts this rival's yes is passed over.
      client.on('kotd_ready', ({ open, youAccepted }) => open && !youAccepted && client.kotdAccept());
      client.kotdRegister();
    }
  },
};

const restsUntil = new WeakMap<ScriptedPlayer, number>();

/** To the throne, and at whoever else stands there. */
function contend(rival: ScriptedPlayer, match: Match): void {
  const { player } = rival;
  const own = match.contenderOf(player);
  if (!own) return;
  // Has fallen at least once, still stands exactly on the tower, and the throne is contested.
  const isBystander = own.deaths > 0 && player.position.equals(own.towerPos) && match.throne.state === THRONE.CONTESTED;
  // Set anew on each beat as a bystander, so the rest counts from the last such beat. Tower 0
  // waits 4 seconds, tower 2 waits 12.
  if (isBystander) restsUntil.set(rival, player.zones.now + (own.tower + 1) * REST_MS);
  if (player.zones.now < (restsUntil.get(rival) ?? 0)) return;
  const isInside = ({ position }: Pick<typeof player, 'position'>) => position.distanceTo(THRONE_SPOT) < THRONE_RADIUS;
  const inside = match.contenders.map((each) => each.player).filter(isInside);
  // A foe who has left the circle would draw the rival away from the throne, so the walk back
  // comes before any fight.
  const isLured = player.foe !== null && !isInside(player.foe);
  if (isLured || (!rival.fight(inside) && !player.goal && !isInside(player))) {
    // Stops 8% short of the middle: from a tower 50 metres off, that is 4 metres before the spot.
    // The clone keeps the tower's own position unchanged.
    rival.walkTo(own.towerPos.clone().lerp(THRONE_SPOT, 0.92));
  }
}
