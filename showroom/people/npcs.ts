/*
 * Lines up the creatures and villagers of the NPC table and lets buttons set them moving.
 * rowsWhere picks the rows, npcPawn makes a pawn of each, and the local lineUp spreads them out
 * and offers a table of acts. A pressed button runs its act on every pawn in the row, after
 * stopping whatever walk was going on.
 */
import { NPC_DATA } from '#src/loaders/columns';
import type { NpcPawn } from '#src/pawns/npc/NpcPawn';
import type { QuestMarkerState } from '#src/pawns/npc/QuestMarker';
import { FIRST_VILLAGER, npcPawn } from '../props/extras';
import type { Stage } from '../stage/Stage';

/** A row of the NPC table. */
const BOSS = 6;
const MARKERS: readonly QuestMarkerState[] = ['new', 'inprogress', 'complete', 'unavailable', 'special', 'daily'];
/** Metres between two neighbours. */
const BETWEEN = { creatures: 2.4, villagers: 1.9 };

type Act = (pawn: NpcPawn, stage: Stage) => void;

/**
 * Takes a column of the stats and answers an act. The speed is written to the owner first, then
 * the same number drives the stage's walk, so both use one value.
 */
const go =
  (column: number): Act =>
  (pawn, stage) => {
    const owner = pawn.owner!;
    owner.moveSpeed = Number(owner.stats.data[column]);
    stage.walk(pawn, owner.moveSpeed);
    pawn.playRunMotion();
  };
const stand: Act = (pawn) => pawn.playIdleMotion();

const GAITS = { Stand: stand, Stroll: go(NPC_DATA.WALK_SPEED), Run: go(NPC_DATA.RUN_SPEED) };
/**
 * Strike and Flinch go back to idling through their callback. Die passes none, so nothing here
 * ends it until another button is pressed.
 */
const FIGHT: Readonly<Record<string, Act>> = {
  Strike: (pawn) => pawn.playAttackMotion(() => pawn.playIdleMotion()),
  Flinch: (pawn) => pawn.playHitMotion(() => pawn.playIdleMotion()),
  Die: (pawn) => pawn.playDeathMotion(),
};

export function creatures(stage: Stage): void {
  const pawns = rowsWhere((row) => row < FIRST_VILLAGER).map((row) => npcPawn(row, { isBoss: row === BOSS }));
  lineUp(stage, pawns, BETWEEN.creatures, { ...GAITS, ...FIGHT });
}

export function villagers(stage: Stage): void {
  // The markers repeat after six: the seventh villager, i = 6, has 'new' again.
  const pawns = rowsWhere((row) => row >= FIRST_VILLAGER).map((row, i) =>
    npcPawn(row, { getQuestMarkerState: () => MARKERS[i % MARKERS.length] }),
  );
  lineUp(stage, pawns, BETWEEN.villagers, { Stand: stand, Walk: GAITS.Stroll });
}

function rowsWhere(fits: (row: number) => boolean): number[] {
  // The row is taken before gaps are dropped, so it stays the table's own number: a record, a gap
  // and a record give [0, 2].
  return GDM.getNow('npc_chars').characters.flatMap((record, row) => (record && fits(row) ? [row] : []));
}

function lineUp(stage: Stage, pawns: readonly NpcPawn[], between: number, acts: Readonly<Record<string, Act>>): void {
  pawns.forEach((pawn, i) => {
    // Centred on 0: three creatures stand at -2.4, 0 and 2.4.
    stage.add(pawn, (i - (pawns.length - 1) / 2) * between);
  });
  stage.frame(pawns.length * between, 1.3);
  stage.choices('Motion', acts, (act) => {
    for (const pawn of pawns) {
      // Acts such as Strike set no speed, so without this a pawn would go on walking through them.
      // The gaits set theirs again afterwards.
      stage.walk(pawn, 0);
      act(pawn, stage);
    }
  });
}
