import '../../gamedata/models.list';
import { serveTables } from '../../gamedata/testing/serveTables';
import { MyCharacter } from '../../objects/MyCharacter';
import { makePlayerModels } from '../../objects/playerModels';

/** `MC`, for windows that show the player: a beginner with empty models, made if there is none yet. */
export function samplePlayer(): MyCharacter {
  serveTables({ statuses: {} });
  if (MC) return MC;
  const player = Object.assign(new MyCharacter(), { name: 'Torv', level: 1, job: 0, hp: 50, mp: 20, xp: 0 });
  makePlayerModels(player);
  globalThis.MC = player;
  return player;
}
