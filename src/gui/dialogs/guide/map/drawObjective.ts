import type { CanvasPoint, MapSheet } from './MapSheet';
import { drawHuntingGround, drawObjectiveLine, drawPin, drawRimArrow } from './marks';

/** Lengths are the canvas's logical pixels. */
const OBJECTIVE_EDGE_INSET = 11;
/** The line keeps clear of the player's arrow and of the pin. */
const OBJECTIVE_LINE_START_GAP = 7;
const OBJECTIVE_LINE_END_GAP = 8;
const SHORTEST_LINE = 4;

/** Where the tracked quest leads: a pin, or an arrow on the rim while that lies beyond the map. */
export function drawObjective(sheet: MapSheet): void {
  const target = QuestGuide.tracked?.target;
  if (!target?.sameZone) return;
  const point = sheet.project(target);
  const middle = sheet.edge / 2;
  const [dx, dy] = [point.x - middle, point.y - middle];
  const away = Math.hypot(dx, dy);

  // The round map's corners are cut off, and a pin there would be lost.
  if (sheet.isRound ? away > middle : !sheet.visiblePoint(target)) {
    const share = (middle - OBJECTIVE_EDGE_INSET) / away;
    const rim = { x: middle + dx * share, y: middle + dy * share };
    drawLineTo(sheet, rim);
    drawRimArrow(sheet.pen, rim, Math.atan2(dy, dx) + Math.PI / 2);
    return;
  }

  drawLineTo(sheet, point);
  const reach = target.kind === 'hunt' ? (target.radius ?? 0) : 0;
  const radius = sheet.project({ x: target.x + reach, y: target.y }).x - point.x;
  if (radius > 1) drawHuntingGround(sheet.pen, point, radius);
  drawPin(sheet.pen, point);
}

function drawLineTo(sheet: MapSheet, end: CanvasPoint): void {
  const player = sheet.project(MC!.position);
  const [dx, dy] = [player.x - end.x, player.y - end.y];
  const length = Math.hypot(dx, dy);
  if (!Settings.get('showQuestTrail') || length - OBJECTIVE_LINE_START_GAP - OBJECTIVE_LINE_END_GAP < SHORTEST_LINE)
    return;
  const back = (pixels: number) => ({ x: end.x + (dx * pixels) / length, y: end.y + (dy * pixels) / length });
  // Begun at the objective, the dashes stand still while the player walks.
  drawObjectiveLine(sheet.pen, back(OBJECTIVE_LINE_END_GAP), back(length - OBJECTIVE_LINE_START_GAP));
}
