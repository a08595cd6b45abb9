const HEADER_BYTES = 44;

/** One channel of 16 bits, uncompressed: every browser decodes it, and it loops without a gap. */
export function encodeWave(samples: Float32Array, rate: number): Uint8Array {
  const file = Buffer.alloc(HEADER_BYTES + 2 * samples.length);
  file.write('RIFF');
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  // The length of this block; plain samples, one channel; samples and bytes a second; bytes and bits a sample.
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(2 * rate, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(2 * samples.length, 40);
  samples.forEach((sample, i) => {
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sample)) * 0x7fff), HEADER_BYTES + 2 * i);
  });
  return file;
}
