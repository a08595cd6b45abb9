/** Where the parts go whose places depend on others: from measured boxes to new ones, without a look at the page. */
import type { Box } from '../../placement';
import type { Size } from '../../screen';
import { boxAt, EDGE, GAP, overlap, type Screen } from './boxes';

/** Of a rail that can't be measured yet. */
const RAIL_HEIGHT = 44;
const BAND_STEP = 8;
/** The meter's own gaps. */
const METER_GAP = 10;
const METER_MARGIN = 8;

/** Beside the map; nothing where that would push it off the screen. */
export function sideColumnPlace(screen: Screen, map: Box, size: Size): Box | undefined {
  const left = Math.min(screen.width, map.left) - GAP - size.width;
  return left < EDGE ? undefined : boxAt(Math.round(left), Math.round(map.top), size);
}

interface Corner {
  /** The rail, with the side row where that stands above it. */
  rail: Size;
  map?: Box;
  /** Only where it stands by itself, beside the map. */
  side?: Box;
  /** The combat cluster, or its buttons alone where the room between them is needed. */
  cluster?: readonly Box[];
}

/** The first free place: under the map, or beside it, by `shift`. */
export function railPlace(screen: Screen, { rail, map, side, cluster = [] }: Corner): { top: number; shift: number } {
  if (!map) return { top: EDGE + screen.insets.top, shift: 0 };
  const size = { width: rail.width, height: rail.height || RAIL_HEIGHT };
  const under = { top: Math.max(map.bottom, side?.bottom ?? 0) + GAP, shift: 0 };
  const beside = { top: side ? side.bottom + GAP : map.top, shift: map.width + GAP };
  const places = [under, beside];
  // A tall column leaves no room under it either: then beside its foot.
  if (side) places.push({ top: side.bottom - size.height, shift: beside.shift + side.width + GAP });
  const isFree = ({ top, shift }: typeof under) => {
    const left = screen.width - screen.insets.right - EDGE - shift - size.width;
    return left >= screen.insets.left && !cluster.some((button) => overlap(button, boxAt(left, top, size)));
  };
  // The world map is as wide as an upright phone, and only the rail can close it there.
  return places.find(isFree) ?? under;
}

/** Right under its anchor, in line with its right edge; nothing where it would reach the cluster or the edge. */
export function dockedWarningPlace(screen: Screen, size: Size, anchor?: Box, cluster?: Box): Box | undefined {
  const top = anchor ? anchor.bottom + GAP : EDGE + screen.insets.top;
  const right = anchor ? Math.min(screen.width, anchor.right) : screen.width - EDGE - screen.insets.right;
  const floor = Math.min(screen.height - EDGE - screen.insets.bottom, cluster ? cluster.top - GAP : Infinity);
  return top + size.height > floor ? undefined : boxAt(right - size.width, top, size);
}

/** The first free place along the top of the screen, from the left. */
export function topBandPlace({ width, insets }: Screen, size: Size, taken: readonly Box[]): Box | undefined {
  for (let left = EDGE + insets.left; left <= width - size.width - EDGE - insets.right; left += BAND_STEP) {
    const place = boxAt(left, EDGE + insets.top, size);
    if (!taken.some((box) => overlap(box, place))) return place;
  }
  return undefined;
}

/** At the right edge, as near to its middle as there is room; else so at the left edge, and then in between. */
export function edgePlace({ width, height, insets }: Screen, size: Size, taken: readonly Box[]): Box | undefined {
  const [first, last] = [EDGE + insets.left, width - size.width - EDGE - insets.right];
  const lefts = [last, first];
  for (let left = last - BAND_STEP; left > first; left -= BAND_STEP) lefts.push(left);
  const middle = Math.round((height - size.height) / 2);
  for (const left of lefts) {
    for (let off = 0; off <= middle - EDGE; off += BAND_STEP) {
      const places = [middle - off, middle + off].map((top) => boxAt(left, top, size));
      const free = places.find((place) => !taken.some((box) => overlap(box, place)));
      if (free) return free;
    }
  }
  return undefined;
}

export type MeterNeighbours = Partial<Record<'strip' | 'map' | 'side' | 'card' | 'tracker' | 'chat', Box>>;

/** The first free one of four places; else under the currency strip. `scale` is the one that it is painted at. */
export function meterPlace(screen: Screen, size: Size, scale: number, near: MeterNeighbours, taken: Box[]): Box {
  const { strip, map, side, card, tracker, chat } = near;
  const { insets } = screen;
  const gap = METER_GAP * scale;
  const margin = insets.left + METER_MARGIN;
  const corner = side ?? map;
  const places = [
    strip && boxAt(strip.right + gap, strip.top, size),
    corner && boxAt(corner.left - gap - size.width, (map ?? corner).top, size),
    (card ?? tracker) && boxAt(margin, Math.max(card?.bottom ?? 0, tracker?.bottom ?? 0) + gap, size),
    chat && boxAt(margin, chat.top - gap - size.height, size),
  ];
  const isFree = (place: Box) =>
    place.left >= insets.left &&
    place.top >= insets.top &&
    place.right <= screen.width - insets.right &&
    place.bottom <= screen.height - insets.bottom &&
    !taken.some((box) => overlap(box, place));
  return (
    places.find((place) => place && isFree(place)) ??
    (strip ? boxAt(strip.left, strip.bottom + gap, size) : boxAt(margin, insets.top + METER_MARGIN, size))
  );
}
