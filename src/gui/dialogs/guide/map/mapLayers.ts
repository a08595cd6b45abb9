import { ZONE_TABLE } from '#src/loaders/columns';
import { TELE_GATES } from '#src/maps/gates/TELE_GATES';
import { drawObjective } from './drawObjective';
import type { MapSheet } from './MapSheet';
import { drawArrow, drawPortal, GATE_MARKER_COLOUR, GATE_MARKER_RADIUS } from './marks';
import { ObjectLayer } from './ObjectLayer';

export interface MapLayer {
  draw(sheet: MapSheet): void;
}

/** What lies on the picture, from the bottom up. A feature with marks of its own adds a layer. */
export const mapLayers = (): MapLayer[] => [
  new ObjectLayer(),
  { draw: drawGates },
  { draw: drawObjective },
  { draw: drawPlayer },
];

/** Empty for a zone that the table lacks. */
export const zoneTitle = (zoneNo: number): string => GDM.getIfLoaded('list_zone')?.row(zoneNo)[ZONE_TABLE.NAME] ?? '';

function drawGates(sheet: MapSheet): void {
  for (const gate of sheet.map.warps) {
    const leadsTo = TELE_GATES.MAP_MARKERS[gate.warpId];
    const point = leadsTo !== undefined && sheet.visiblePoint(gate);
    if (!point) continue;
    drawPortal(sheet.pen, point);
    const title = zoneTitle(leadsTo);
    const name = title ? `Portal to ${title}` : 'Portal';
    sheet.markers.push({ ...point, name, colour: GATE_MARKER_COLOUR, radius: GATE_MARKER_RADIUS });
  }
}

/** Unturned, a figure faces south, and it turns the other way round than the canvas does. */
function drawPlayer(sheet: MapSheet): void {
  const point = sheet.visiblePoint(MC!.position);
  if (point) drawArrow(sheet.pen, point, Math.PI - MC!.pawn!.rootObj.rotation.z);
}
