/*
 * Lays out a player's part of a name plate by handing the sketch drawing functions with their
 * arguments. The name's row is placed first, since the clan, team and king rows are stacked
 * upwards from it and the banner goes over the highest of them. A player who is vending gets a
 * board in place of those rows.
 */
import { ClanGradeColors } from '../../gamedata/ClanGradeColors';
import { NAME_LINE, STAFF_BANNER_GAP, STAFF_BANNER_H, STAFF_PLATE_TOP_EXTRA } from './const';
import { addCentred, addRowDarts } from './creatureRows';
import { legendBadge, playerNameColour } from './nameColours';
import { drawName, measureName } from './outlinedText';
import type { Sketch } from './Sketch';
import type { PlateObject } from './types';

/** A player's name, with what they have won around it, and above it where they belong. Answers where the text ends. */
export function addPlayerRows(sketch: Sketch, player: PlateObject): number {
  const crown = LastManStanding.crownFor(player);
  const badge = legendBadge(player);
  const beforeBadge = `${crown ? `${crown.glyph} ` : ''}${player.name}`;
  const text = beforeBadge + (badge?.text ?? '');
  const { x: width, y: height } = measureName(text);
  const x = sketch.centre - width / 2;
  const y = NAME_LINE - height;
  sketch.add(drawName, text, x, y, playerNameColour(player));
  // The whole text already holds the glyph as its first character, so this paints over it at the
  // same place, in the crown's colour.
  if (crown) sketch.add(drawName, crown.glyph, x, y, crown.color);
  if (badge) sketch.add(drawName, badge.text, x + measureName(beforeBadge).x, y, badge.colour);

  if (!player.vending) addRowsAbove(sketch, player, y, height);
  else if (ui._drawVendingBoard) sketch.add(ui._drawVendingBoard, player.shopName || 'Shop', y - height + 6);
  if (player.selected) addRowDarts(sketch, width, y);
  return y + 4;
}

function addRowsAbove(sketch: Sketch, player: PlateObject, nameY: number, nameHeight: number): void {
  let y = nameY;
  let top = nameY - nameHeight;
  const add = (text: string, colour: string) => {
    const { y: height } = measureName(text);
    // Each row rises by its own height less 3: one 15 high goes from 60 to 48, and its top is then
    // 33.
    y -= height - 3;
    top = y - height;
    addCentred(sketch, text, y, colour);
  };
  if (player.clanName) add(player.clanName, ClanGradeColors.get(player.clanGrade).hex);
  const team = TugOfWar.teamFor(player);
  if (team !== TugOfWar.TEAM.NONE) {
    const { name, color } = TugOfWar.teamInfo(team);
    add(`<${name}>`, color);
  }
  const king = KingOfTheDragon.kingFor(player);
  if (king) add(`${king.glyph} ${king.name}`, king.color);

  if (!ui._hasRoleBanner?.(player)) return;
  const bottom = Math.max(STAFF_BANNER_H - STAFF_PLATE_TOP_EXTRA, top - STAFF_BANNER_GAP);
  sketch.addMoving(ui._drawStaffBanner!, player, bottom);
}
