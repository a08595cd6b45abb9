import { mix } from './maths';

/** A surface's colour in shade, in itself and in light: shadows lean towards the dusk's violet, lights to lamplight. */
type Ramp = readonly [shade: string, base: string, light: string];

/** Every colour of the sample world: a lake at dusk, warm woods, painted by hand. */
export const PALETTE = {
  // People
  skin: ['#a8644f', '#e0a27c', '#f9cfa6'],
  blush: ['#a5524a', '#d98570', '#f0a98a'],
  lips: ['#7f3a38', '#b75f55', '#d98577'],
  eyeWhite: ['#a9b0c2', '#eef0ee', '#ffffff'],
  ink: ['#15101c', '#251a26', '#3b2a36'],
  irisBrown: ['#2c1710', '#6b3a1e', '#a8652f'],
  irisBlue: ['#12304e', '#2f72a8', '#7cc0de'],
  irisGreen: ['#16352a', '#3f7d52', '#92c47c'],
  irisGold: ['#4a2a08', '#b37a1f', '#f0c45c'],
  irisViolet: ['#2a1a4c', '#6a4ca6', '#b49ae0'],
  // Hair
  raven: ['#17121a', '#2d252c', '#5a4f58'],
  chestnut: ['#2f1620', '#6a3726', '#a9653b'],
  copper: ['#571d1c', '#a8461f', '#e2813c'],
  wheat: ['#7a4a2c', '#cf9a4c', '#f7d98b'],
  silver: ['#5a5a78', '#a9aebf', '#e8ebee'],
  // Cloth
  linen: ['#8a6f6c', '#d9c4a0', '#f8ecd0'],
  sand: ['#7d5745', '#bd9263', '#e6c48e'],
  lake: ['#12364a', '#23728a', '#5fb6b8'],
  dusk: ['#241d45', '#4c4080', '#8a7ab8'],
  ember: ['#521a22', '#a93a2a', '#e0713f'],
  moss: ['#1f3428', '#4f7038', '#94ad55'],
  rose: ['#5c2440', '#b0506a', '#e795a0'],
  night: ['#15172c', '#2c3150', '#555e86'],
  snow: ['#7d88a8', '#d3dae2', '#ffffff'],
  // Leather, wood and metal
  saddle: ['#3a1d1c', '#7b4526', '#b9763e'],
  hide: ['#2b1a1c', '#553527', '#86603f'],
  oak: ['#3d2420', '#80512f', '#b98450'],
  ash: ['#5d4640', '#a98a64', '#d9be8e'],
  iron: ['#23273a', '#5a6476', '#a3b0b8'],
  steel: ['#3b4460', '#8d9db0', '#e4eef0'],
  gold: ['#6d3a14', '#c98f2c', '#ffe08a'],
  bronze: ['#4a2418', '#9a5f30', '#d9a05c'],
  // Light that things give by themselves
  lamp: ['#e08a2e', '#ffc765', '#fff2c0'],
  frost: ['#3a8ec8', '#8fdcf2', '#e6fcff'],
  charm: ['#7a3fc0', '#c58cf0', '#f6dcff'],
  // The land
  meadow: ['#2b4a38', '#688f48', '#b4c272'],
  leaf: ['#1d4035', '#4a8442', '#a8c956'],
  pine: ['#142d33', '#2c5c4a', '#6fa062'],
  willow: ['#355436', '#8caa48', '#dbe08a'],
  blossom: ['#8c4a70', '#e79bb4', '#ffe4e2'],
  amber: ['#7c301c', '#e08c2a', '#ffd86c'],
  russet: ['#561f26', '#ab4a30', '#de8c54'],
  heather: ['#3c2a60', '#8c62a8', '#d6a8d0'],
  earth: ['#4a3c3a', '#947f66', '#cdb994'],
  beach: ['#8c705e', '#dcc290', '#faeabc'],
  stone: ['#454660', '#8f8d90', '#d2cab8'],
  thatch: ['#5c402c', '#b48f4e', '#eacf86'],
} as const satisfies Record<string, Ramp>;

export type Paint = keyof typeof PALETTE;

export const PAINTS = Object.keys(PALETTE) as Paint[];

export type Colour = readonly [red: number, green: number, blue: number];

export function colourOf(hex: string): Colour {
  const value = Number.parseInt(hex.slice(1), 16);
  return [value >> 16, (value >> 8) & 255, value & 255];
}

/** A ramp's colour between full shade at 0 and full light at 1. */
export function rampColour([shade, base, light]: Ramp, brightness: number): Colour {
  const [from, to, part] = brightness < 0.5 ? [shade, base, 2 * brightness] : [base, light, 2 * brightness - 1];
  const [a, b] = [colourOf(from), colourOf(to)];
  return [mix(a[0], b[0], part), mix(a[1], b[1], part), mix(a[2], b[2], part)];
}

/** Covers a colour with another by a share. */
export function cover(colour: number[], other: ArrayLike<number>, share: number): void {
  for (let k = 0; k < 3; k++) colour[k] = mix(colour[k], other[k], share);
}
