/*
 * Lays out a player's part of the plate: crown, name and badge side by side in one row, then clan,
 * team and king stacked above it, and the crest on top. The name's row must be measured first,
 * because its height is where the stack begins. What is returned lies just under the name and
 * doesn't depend on the rows above.
 */
import { ClanGradeColors } from '#src/gamedata/company/clan/ClanGradeColors';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { NAME_LINE, STAFF_BANNER_GAP, STAFF_BANNER_H, STAFF_PLATE_TOP_EXTRA } from '../const';
import { crestOf } from '../crests/crestOf';
import { drawCrest } from '../crests/drawCrest';
import { drawName, measureName } from '../drawing/outlinedText';
import type { Sketch } from '../Sketch';
import { drawVendingBoard } from '../stall/drawVendingBoard';
import { legendBadge, playerNameColour } from './nameColours';
import { addCentred, addRowDarts } from './nameRow';

/** A player's name, with what they have won around it, and above it where they belong. Answers where the text ends. */
export function addPlayerRows(sketch: Sketch, player: ZoneObject): number {
  const crown = LastManStanding.crownFor(player);
  const badge = legendBadge(player);
  const parts: [text: string, colour: string][] = [[player.name ?? '', playerNameColour(player)]];
  if (crown) parts.unshift([`${crown.glyph} `, crown.color]);
  if (badge) parts.push([badge.text, badge.colour]);
  // Measured as one text, to centre the row as a whole and give its parts the same height.
  const { x: width, y: height } = measureName(parts.map(([text]) => text).join(''));
  const y = NAME_LINE - height;
  let x = sketch.centre - width / 2;
  for (const [text, colour] of parts) {
    sketch.add(drawName, text, x, y, colour);
    // With x at 30 and advances of 12 and 40, three parts start at 30, 42 and 82.
    x += measureName(text).advance;
  }

  if (!player.vending) addRowsAbove(sketch, player, y, height);
  else sketch.add(drawVendingBoard, player.shopName || 'Shop', y - height + 6);
  if (player.selected) addRowDarts(sketch, width, y);
  return y + 4;
}

function addRowsAbove(sketch: Sketch, player: ZoneObject, nameY: number, nameHeight: number): void {
  // Both move up with every row that is added; a row that doesn't apply takes no space.
  let y = nameY;
  let top = nameY - nameHeight;
  const add = (text: string, colour: string) => {
    const { y: height } = measureName(text);
    y -= height - 3;
    top = y - height;
    addCentred(sketch, text, y, colour);
  };
  // The own clan can change at any time, and no spawn tells of it.
  const clan = player === MC ? MC.clan : { name: player.clanName, grade: player.clanGrade };
  if (clan.name) add(clan.name, ClanGradeColors.get(clan.grade).hex);
  const team = TugOfWar.teamFor(player);
  if (team !== TugOfWar.TEAM.NONE) {
    const { name, color } = TugOfWar.teamInfo(team);
    add(`<${name}>`, color);
  }
  const king = KingOfTheDragon.kingFor(player);
  if (king) add(`${king.glyph} ${king.name}`, king.color);

  if (!crestOf(player)) return;
  // Upwards is towards 0, so the larger value keeps a high stack from pushing the crest off the
  // plate's top.
  const bottom = Math.max(STAFF_BANNER_H - STAFF_PLATE_TOP_EXTRA, top - STAFF_BANNER_GAP);
  sketch.addMoving(drawCrest, player, bottom);
}
