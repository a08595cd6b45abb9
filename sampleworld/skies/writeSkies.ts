import { encodeMesh } from '../formats/models/encodeMesh';
import { encodeTexture, type Pixels } from '../formats/textures/encodeTexture';
import { type Colour, colourOf } from '../palette';
import type { WorldFiles } from '../shapes/ModelMaker';
import { writeFiles } from '../writeFiles';
import { dome } from './dome';
import { paintSky } from './paintSky';
import { paintWaves, WAVE_FRAMES } from './paintWaves';
import { SKIES } from './SKIES';

/** Writes the skies, and the glints that run over every water. */
export async function writeSkies(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  files.set('3DDATA/SKY/DOME.QMS', encodeMesh(dome()));
  for (const [name, look] of Object.entries(SKIES)) files.set(`3DDATA/SKY/${name}.DDS`, encodeSky(paintSky(look)));
  files.set('3DDATA/SKY/UNDERCROFT.DDS', encodeSky(fade(colourOf('#0d1418'), colourOf('#27383c'))));
  // The developers' states ask for a sky by these names.
  for (const [name, own] of Object.entries({
    'DAY01.QMS': 'DOME.QMS',
    'DAY01.DDS': 'LAKE_DAY.DDS',
    'NIGHT01.DDS': 'LAKE_NIGHT.DDS',
  })) {
    files.set(`3DDATA/DIDUZ/SKY/${name}`, files.get(`3DDATA/SKY/${own}`)!);
  }
  for (let frame = 0; frame < WAVE_FRAMES; frame++) {
    const number = String(frame + 1).padStart(2, '0');
    files.set(`3DDATA/DIDUZ/WATER/OCEAN01_${number}.DDS`, encodeTexture(paintWaves(frame), 'DXT1'));
  }
  await writeFiles(folder, files);
}

/** At full size on every device, and without the steps that packed colours would leave in a clear sky. */
const encodeSky = (picture: Pixels) => encodeTexture(picture, 'RGB', { mipmaps: false });

/** Where there is no sky: dark above, a little less so around. */
function fade(top: Colour, bottom: Colour): Pixels {
  const [width, height] = [4, 64];
  const data = new Uint8ClampedArray(width * height * 4).fill(255);
  for (let i = 0; i < width * height; i++) {
    const part = Math.floor(i / width) / (height - 1);
    for (let k = 0; k < 3; k++) data[4 * i + k] = top[k] + (bottom[k] - top[k]) * part;
  }
  return { width, height, data };
}
