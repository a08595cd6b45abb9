/** Squeezes RGBA pixels into blocks of 4 x 4 texels: two colours and the steps between them, with alpha for DXT5. */
export function compressDXT(pixels: Uint8ClampedArray, width: number, height: number, withAlpha: boolean): Uint8Array {
  const across = Math.ceil(width / 4);
  const down = Math.ceil(height / 4);
  const size = withAlpha ? 16 : 8;
  const blocks = new Uint8Array(across * down * size);
  const texels = new Uint8Array(64);
  for (let row = 0, at = 0; row < down; row++) {
    for (let column = 0; column < across; column++, at += size) {
      for (let i = 0; i < 16; i++) {
        // A block that reaches over the edge repeats the last texels.
        const x = Math.min(width - 1, column * 4 + (i & 3));
        const y = Math.min(height - 1, row * 4 + (i >> 2));
        const from = (y * width + x) * 4;
        for (let c = 0; c < 4; c++) texels[4 * i + c] = pixels[from + c];
      }
      if (withAlpha) writeAlpha(blocks, at, texels);
      writeColours(blocks, withAlpha ? at + 8 : at, texels);
    }
  }
  return blocks;
}

const mean = new Float64Array(3);
const axis = new Float64Array(3);
const covariance = new Float64Array(6);
const ends = new Float64Array(6);
/** How far each texel lies from the first end to the second, in thirds. */
const steps = new Uint8Array(16);
/** The steps as the format numbers them. */
const STEP_CODES = [0, 2, 3, 1];

/** Takes the line that fits the block's colours best, and gives each texel the nearest step on it. */
function writeColours(blocks: Uint8Array, at: number, texels: Uint8Array): void {
  fitLine(texels);
  let least = Infinity;
  let most = -Infinity;
  for (let i = 0; i < 64; i += 4) {
    const along = axis[0] * texels[i] + axis[1] * texels[i + 1] + axis[2] * texels[i + 2];
    least = Math.min(least, along);
    most = Math.max(most, along);
  }
  const middle = axis[0] * mean[0] + axis[1] * mean[1] + axis[2] * mean[2];
  for (let c = 0; c < 3; c++) {
    ends[c] = mean[c] + axis[c] * (most - middle);
    ends[3 + c] = mean[c] + axis[c] * (least - middle);
  }
  takeSteps(texels);
  moveEnds(texels);

  let [c0, c1] = [packColour(0), packColour(3)];
  // The greater colour comes first, or the block would have a hole.
  if (c0 < c1) [c0, c1] = [c1, c0];
  blocks[at] = c0;
  blocks[at + 1] = c0 >> 8;
  blocks[at + 2] = c1;
  blocks[at + 3] = c1 >> 8;
  if (c0 === c1) return;
  ends.set([...unpackColour(c0), ...unpackColour(c1)]);
  takeSteps(texels);
  for (let i = 0; i < 16; i++) blocks[at + 4 + (i >> 2)] |= STEP_CODES[steps[i]] << (2 * (i & 3));
}

function takeSteps(texels: Uint8Array): void {
  const [r0, g0, b0, r1, g1, b1] = ends;
  const [dr, dg, db] = [r1 - r0, g1 - g0, b1 - b0];
  const length = dr * dr + dg * dg + db * db || 1;
  for (let i = 0; i < 16; i++) {
    const part = (texels[4 * i] - r0) * dr + (texels[4 * i + 1] - g0) * dg + (texels[4 * i + 2] - b0) * db;
    steps[i] = Math.min(3, Math.max(0, Math.round((3 * part) / length)));
  }
}

/** Puts the ends where they serve the steps taken with the least error. */
function moveEnds(texels: Uint8Array): void {
  let [aa, ab, bb] = [0, 0, 0];
  for (const step of steps) {
    const b = step / 3;
    aa += (1 - b) * (1 - b);
    ab += (1 - b) * b;
    bb += b * b;
  }
  const determinant = aa * bb - ab * ab;
  if (determinant < 1e-6) return;
  for (let c = 0; c < 3; c++) {
    let [a, b] = [0, 0];
    for (let i = 0; i < 16; i++) {
      a += (1 - steps[i] / 3) * texels[4 * i + c];
      b += (steps[i] / 3) * texels[4 * i + c];
    }
    ends[c] = (a * bb - b * ab) / determinant;
    ends[3 + c] = (b * aa - a * ab) / determinant;
  }
}

/** The mean of the block's colours and the direction in which they differ most. */
function fitLine(texels: Uint8Array): void {
  mean.fill(0);
  for (let i = 0; i < 64; i += 4) for (let c = 0; c < 3; c++) mean[c] += texels[i + c] / 16;
  covariance.fill(0);
  for (let i = 0; i < 64; i += 4) {
    const r = texels[i] - mean[0];
    const g = texels[i + 1] - mean[1];
    const b = texels[i + 2] - mean[2];
    covariance[0] += r * r;
    covariance[1] += r * g;
    covariance[2] += r * b;
    covariance[3] += g * g;
    covariance[4] += g * b;
    covariance[5] += b * b;
  }
  const [rr, rg, rb, gg, gb, bb] = covariance;
  let [x, y, z] = [1, 1, 1];
  // An axis that is square to the colours' own would never find it.
  if (Math.abs(rr + rg + rb) + Math.abs(rg + gg + gb) + Math.abs(rb + gb + bb) < 1e-6) [x, y, z] = [rr, gg + 1e-9, -bb];
  for (let round = 0; round < 6; round++) {
    [x, y, z] = [rr * x + rg * y + rb * z, rg * x + gg * y + gb * z, rb * x + gb * y + bb * z];
    const length = Math.hypot(x, y, z);
    if (length < 1e-9) {
      [x, y, z] = [0.577, 0.577, 0.577];
      break;
    }
    x /= length;
    y /= length;
    z /= length;
  }
  axis.set([x, y, z]);
}

function packColour(end: number): number {
  const part = (c: number, bits: number) => {
    const value = Math.min(255, Math.max(0, ends[end + c]));
    return Math.round((value * (2 ** bits - 1)) / 255);
  };
  return (part(0, 5) << 11) | (part(1, 6) << 5) | part(2, 5);
}

function unpackColour(colour: number): [number, number, number] {
  return [((colour >> 11) * 255) / 31, (((colour >> 5) & 63) * 255) / 63, ((colour & 31) * 255) / 31];
}

/** The block's greatest and least alpha, with six steps between. */
function writeAlpha(blocks: Uint8Array, at: number, texels: Uint8Array): void {
  let least = 255;
  let most = 0;
  for (let i = 3; i < 64; i += 4) {
    least = Math.min(least, texels[i]);
    most = Math.max(most, texels[i]);
  }
  blocks[at] = most;
  blocks[at + 1] = least;
  if (most === least) return;
  for (let run = 0; run < 2; run++) {
    let bits = 0;
    for (let i = 0; i < 8; i++) {
      const step = Math.round((7 * (most - texels[32 * run + 4 * i + 3])) / (most - least));
      // Code 0 is the greatest, 1 the least, 2 to 7 go down from one to the other.
      bits |= (step === 0 ? 0 : step === 7 ? 1 : step + 1) << (3 * i);
    }
    for (let i = 0; i < 3; i++) blocks[at + 2 + 3 * run + i] = bits >> (8 * i);
  }
}
