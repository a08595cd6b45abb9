/*
 * Fills a stage with bosses, with players of different access levels, or with open shops. Each
 * function adds its pawns at fixed places along x and then frames the view to suit them.
 */
import { npcPawn, playerPawn } from '../props/extras';
import type { Stage } from '../stage/Stage';

const BOSS = 6;
const FRENZY_MS = 3000;
/** By their access levels. */
const WEARERS = { Warden: 950, Lark: 101, Ilse: 104, Tobb: 103, Maren: 102 };
const SHOPS = [
  'Eels',
  'Nets, lines and good hooks',
  'Everything that the lake gave back this spring, and much that it did not',
];

/** A calm one, and one in rage. */
export function bosses(stage: Stage): void {
  // Both are put on stage, but just the second, at x 4.5, is kept for the moods.
  const [, raging] = [-1.5, 4.5].map((x) => stage.add(npcPawn(BOSS, { isBoss: true }), x));
  raging.setBossRage(true);
  const moods = {
    Raging: () => raging.setBossRage(true, true),
    Frenzy: () => {
      raging.setBossRage(false);
      raging.playRageFrenzy(FRENZY_MS);
    },
  };
  stage.choices('Boss', moods, (begin) => begin());
  stage.frame(17, 1.6);
}

export function crests(stage: Stage): void {
  // Stand 2 apart, from x -2.6 to 5.4. Every second one has an empty clan name, so crests are seen
  // with and without a clan.
  Object.entries(WEARERS).forEach(([name, accessLevel], i) => {
    const clanName = i % 2 ? '' : 'Lampkeepers';
    stage.add(
      playerPawn(1 + (i % 3), { name, accessLevel, clanName, clanGrade: i + 1, gender: (i + 1) % 2 }),
      2 * i - 2.6,
    );
  });
  stage.frame(11.5, 1.2);
}

/** A name for each way to make one fit. */
export function boards(stage: Stage): void {
  SHOPS.forEach((shopName, i) => {
    // The index picks the look, the owner's name and the kind of shop, so a fourth shop would need
    // a fourth name.
    const pawn = stage.add(playerPawn(i + 1, { name: ['Wren', 'Osk', 'Tove'][i] }), 3 * i - 1.6);
    pawn.owner!.setVending(shopName, i);
  });
  stage.frame(11.5, 1.2);
}
