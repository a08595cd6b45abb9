import { crc32, deflateSync } from 'node:zlib';

const SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const BITS_PER_CHANNEL = 8;
const TRUE_COLOUR = 2;
const CHANNELS = 3;
/** Each byte is stored as its difference from the mean of its left and upper neighbours, which suits soft shading. */
const AVERAGE_FILTER = 3;

/** An opaque picture: red, green and blue for each pixel, row by row from the top. */
export function encodePng(width: number, height: number, rgb: Uint8Array): Uint8Array {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([BITS_PER_CHANNEL, TRUE_COLOUR], 8);

  const stride = width * CHANNELS;
  const filtered = new Uint8Array((stride + 1) * height);
  for (let y = 0, from = 0, to = 0; y < height; y++) {
    filtered[to++] = AVERAGE_FILTER;
    for (let x = 0; x < stride; x++, from++) {
      const left = x < CHANNELS ? 0 : rgb[from - CHANNELS];
      const above = y === 0 ? 0 : rgb[from - stride];
      filtered[to++] = rgb[from] - ((left + above) >> 1);
    }
  }
  const chunks = [chunk('IHDR', header), chunk('IDAT', deflateSync(filtered)), chunk('IEND', Buffer.alloc(0))];
  return Buffer.concat([Buffer.from(SIGNATURE), ...chunks]);
}

function chunk(name: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(name), data]);
  const framed = Buffer.alloc(body.length + 8);
  framed.writeUInt32BE(data.length, 0);
  framed.set(body, 4);
  framed.writeUInt32BE(crc32(body), body.length + 4);
  return framed;
}
