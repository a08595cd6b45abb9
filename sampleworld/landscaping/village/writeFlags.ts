import * as THREE from 'three';
import { MORPH_TABLE_PATH } from '#src/datamanagers/dataPaths';
import { MORPH_TABLE } from '#src/loaders/columns';
import { QQ_BLEND } from '#src/loaders/effects/convertQadexBlendType';
import { CHANNEL_TYPE, MotionChannel } from '#src/loaders/models/MotionChannel';
import { encodeMesh } from '../../formats/models/encodeMesh';
import { encodeMotion } from '../../formats/models/encodeMotion';
import { encodeDataTable } from '../../formats/tables/encodeDataTable';
import { encodeTexture, type Pixels } from '../../formats/textures/encodeTexture';
import { type Colour, PALETTE, type Paint, rampColour } from '../../palette';
import type { WorldFiles } from '../../shapes/ModelMaker';
import { layOut } from '../../tables/table';
import { writeFiles } from '../../writeFiles';

/** Rows of the table of moving objects. */
export const MORPH = { BANNER: 1, PENNANT: 2 } as const;

const FPS = 30;
const FRAMES = 60;

interface Cloth {
  name: string;
  /** Metres from the pole, and down it. */
  length: number;
  height: number;
  field: Paint;
  /** How far its end is cut in, from 0 to 1. */
  notch: number;
}

const CLOTHS: Record<number, Cloth> = {
  [MORPH.BANNER]: { name: 'BANNER', length: 2.1, height: 1.25, field: 'lake', notch: 0.22 },
  [MORPH.PENNANT]: { name: 'PENNANT', length: 2.6, height: 0.7, field: 'ember', notch: 0.9 },
};

/** Writes the village's flags, which wave by themselves. */
export async function writeFlags(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  const rows = Object.entries(CLOTHS).map(([row, cloth]) => {
    const path = `3DDATA/MORPH/${cloth.name}`;
    const { mesh, channels } = weave(cloth);
    files.set(`${path}.QMS`, encodeMesh(mesh));
    files.set(`${path}.QMO`, encodeMotion({ fps: FPS, frameCount: FRAMES, channels }));
    files.set(`${path}.DDS`, encodeTexture(paintCloth(cloth), 'DXT5'));
    const cells = {
      MESH: `${path}.QMS`,
      MOTION: `${path}.QMO`,
      TEXTURE: `${path}.DDS`,
      ALPHA: 1,
      TWO_SIDED: 1,
      ALPHA_TEST: 1,
      DEPTH_TEST: 1,
      DEPTH_WRITE: 1,
      BLEND_SRC: QQ_BLEND.SRC_ALPHA,
      BLEND_DST: QQ_BLEND.INV_SRC_ALPHA,
      BLEND_OP: 1,
    };
    return [row, cells] as const;
  });
  files.set(MORPH_TABLE_PATH, encodeDataTable(layOut(MORPH_TABLE, Object.fromEntries(rows))));
  await writeFiles(folder, files);
}

const COLUMNS = 14;
const ROWS = 6;

/** A cloth that is tied to its pole at x = 0, below the origin, and streams to the east. */
function weave({ length, height }: Cloth) {
  const channels: MotionChannel[] = [];
  const uv: number[] = [];
  const faces: number[] = [];
  for (let column = 0; column <= COLUMNS; column++) {
    for (let row = 0; row <= ROWS; row++) {
      const [along, down] = [column / COLUMNS, row / ROWS];
      const channel = new MotionChannel(CHANNEL_TYPE.Position, channels.length);
      for (let frame = 0; frame < FRAMES; frame++) {
        const time = (2 * Math.PI * frame) / FRAMES;
        const free = along ** 0.8;
        const wave =
          Math.sin(7.5 * along - 2 * time + 0.9 * down) + 0.35 * Math.sin(13 * along - 3 * time - 1.4 * down);
        const out = 0.17 * length * free * wave * 0.6;
        // The cloth is as long as it is: what goes aside is missing ahead.
        const ahead = length * along * (0.94 - 0.03 * Math.sin(time + 2 * along));
        const sink = 0.1 * length * along ** 2 * (1 + 0.25 * Math.sin(time));
        channel.frames.push(new THREE.Vector3(ahead, out, -height * down - sink));
      }
      channels.push(channel);
      // Not to the very edge, where the picture begins anew.
      uv.push(0.01 + 0.98 * along, 0.01 + 0.98 * down);
      if (column === 0 || row === 0) continue;
      const at = channels.length - 1;
      faces.push(at - ROWS - 2, at - 1, at, at - ROWS - 2, at, at - ROWS - 1);
    }
  }
  const vertices = channels.flatMap(({ frames }) => (frames[0] as THREE.Vector3).toArray());
  return { channels, mesh: { vertices, faces, uv: [uv] } };
}

/** The village's sign: a young moon over two waves, with folds in the cloth. */
function paintCloth({ field, notch }: Cloth): Pixels {
  const [width, height] = [512, 256];
  const data = new Uint8ClampedArray(width * height * 4);
  const gold = PALETTE.gold;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const [u, v] = [x / width, y / height];
      // The fly end is cut into two tails.
      const edge = 1 - notch * (1 - Math.abs(2 * v - 1));
      const fold = 0.5 + 0.16 * Math.sin(9 * u + 2.2 * v) + 0.08 * Math.sin(23 * u - 3 * v);
      const border = Math.min(v, 1 - v) < 0.06 || edge - u < 0.035 || u < 0.02;
      const [dx, dy] = [(u - 0.3) * 2, v - 0.4];
      const isMoon = Math.hypot(dx, dy) < 0.22 && Math.hypot(dx + 0.09, dy + 0.05) > 0.19;
      const isWave = [0.7, 0.79].some((at) => u > 0.1 && u < 0.5 && Math.abs(v - at - 0.02 * Math.sin(50 * u)) < 0.018);
      const colour: Colour = rampColour(border || isMoon || isWave ? gold : PALETTE[field], fold);
      data.set([...colour, u < edge ? 255 : 0], 4 * (y * width + x));
    }
  }
  return { width, height, data };
}
