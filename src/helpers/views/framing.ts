/** Where the preview's camera stands: `dist` metres before the turntable, `camZ` high, and aimed at the height `lookZ`. */
export interface Framing {
  dist: number;
  camZ: number;
  lookZ: number;
  /** Degrees, from bottom to top. */
  fov: number;
  backdrop?: number;
}

const PREVIEW_DIST = 3.75;
const PREVIEW_CAM_Z = 0.92;
const PREVIEW_LOOK_Z = 0.86;
export const PREVIEW_FOV = 31;
/** Slate, and lilac. */
export const BACKDROP_COLOR = 0x2a2e3d;
export const PET_BACKDROP = 0xcdb3d4;

export const FRAMING = {
  character: { dist: PREVIEW_DIST, camZ: PREVIEW_CAM_Z, lookZ: PREVIEW_LOOK_Z, fov: PREVIEW_FOV },
  pet: { dist: 1.35, camZ: 0.46, lookZ: 0.2, fov: PREVIEW_FOV, backdrop: PET_BACKDROP },
  /** For a rider on something that nobody has measured. */
  mount: { dist: 6.5, camZ: 1.65, lookZ: 1.55, fov: PREVIEW_FOV },
} as const satisfies Record<string, Framing>;

/** A name, or what differs from a character's framing. */
export type FramingWish = keyof typeof FRAMING | Partial<Framing>;

const MIN_HALF_HEIGHT = 0.1;
/** A narrower stage hasn't been laid out. */
const MIN_ASPECT = 0.2;
/** Every fitted camera looks down as steeply as the character's. */
const LIFT_PER_METRE = (PREVIEW_CAM_Z - PREVIEW_LOOK_Z) / PREVIEW_DIST;

export function framingOf(wish?: FramingWish): Framing {
  return { ...FRAMING.character, ...(typeof wish === 'string' ? FRAMING[wish] : wish) };
}

/** Keeps the heights from `bottomZ` to `topZ` in view, and what reaches `radius` from the axis at every angle. */
export function fitFraming(
  bottomZ: number,
  topZ: number,
  radius = 0,
  { aspect = 0, backdrop }: { aspect?: number; backdrop?: number } = {},
): Framing {
  const tanV = Math.tan((PREVIEW_FOV * Math.PI) / 360);
  const tanH = tanV * (aspect > MIN_ASPECT ? aspect : 1);
  const centre = (bottomZ + topZ) / 2;
  const dist = Math.max(Math.max(MIN_HALF_HEIGHT, (topZ - bottomZ) / 2) / tanV, radius / tanH);
  return { dist, camZ: centre + LIFT_PER_METRE * dist, lookZ: centre, fov: PREVIEW_FOV, backdrop };
}
