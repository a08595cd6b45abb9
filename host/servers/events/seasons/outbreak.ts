/*
 * Runs the outbreak for a limited time and sends hunters through its quest again and again. The
 * hunters keep no state of their own: on each beat hunt reads the quest from the run and picks one
 * step.
 */
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { OUTBREAK_NPC } from '#src/constants/npcTypes';
import { HALLOWEEN, OUTBREAK_MAP } from '#src/gamedata/seasons/SEASON_EVENTS';
import { QUEST_OP } from '#src/net/packets/game/seasons/season';
import { hunterOf, Outbreak, QUEST } from '../../zone/families/seasons/Outbreak';
import { standUp } from '../../zone/rules/events/eventRules';
import { Phases } from '../../zone/rules/events/Phases';
import { standsWith } from '../../zone/rules/standsWith';
import type { EventScript } from '../EventScript';
import { type ScriptedPlayer, THINK_MS } from '../ScriptedPlayer';

const OUTBREAK = { name: 'outbreak', phases: { outbreak: 3600 } };
/**
 * Looked up as the module loads, so the map's residents must include this one.
 */
const VODU = residentsOf(OUTBREAK_MAP).find(({ npcNo }) => npcNo === OUTBREAK_NPC)!;
/**
 * Three metres beside Vodu; hunters arrive here and also walk back here to report.
 */
const BEFORE_VODU = { zoneNo: OUTBREAK_MAP, x: VODU.x + 3, y: VODU.y };

export const outbreak: EventScript = {
  ...OUTBREAK,
  about: 'Halloween: bats and zombies in Divid Uzodu, where Vodu gives his quest',
  players: 2,

  async play(stage) {
    const run = new Outbreak(stage.zones);
    const phases = new Phases(stage.zones, OUTBREAK);
    phases.enter('outbreak', () => stage.end());
    // Also covers a stage that ends early, when the phase would otherwise still be waiting.
    stage.atEnd(() => {
      phases.stop();
      run.end();
    });
    for (const hunter of await stage.cast(stage.players, { at: BEFORE_VODU })) {
      stage.every(THINK_MS, () => hunt(hunter, run));
    }
  },
};

/** Takes the quest, fights, reports, rests, and takes it again. */
function hunt(scripted: ScriptedPlayer, { zombies }: Outbreak): void {
  const { player, client } = scripted;
  const quest = hunterOf(player);
  // Fights only with an open quest that lacks kills. Without a quest, or with enough kills, the
  // way leads to Vodu.
  if (quest?.active && quest.kills < QUEST.need) scripted.fight(zombies);
  else if (!standsWith(player, OUTBREAK_NPC)) scripted.walkTo(BEFORE_VODU);
  else {
    standUp(player);
    // An active quest that gets this far has its kills, so it is claimed; the next beat then finds
    // none active and accepts a new one.
    client.seasonQuest(HALLOWEEN, quest?.active ? QUEST_OP.CLAIM : QUEST_OP.ACCEPT);
  }
}
