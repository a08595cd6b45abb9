/*
 * Checks which of address, setting and device decides the result of qualityMipSkip, by calling it
 * repeatedly while the config and the global Settings change under it.
 */
import { expect, test, vi } from 'vitest';
import { config } from '../../config';
import { qualityMipSkip } from './textureQuality';

test('the address beats the setting, and auto is low on every device', () => {
  const info = vi.spyOn(console, 'info').mockReturnValue();
  vi.stubGlobal('navigator', { userAgent: '', platform: '', maxTouchPoints: 0, hardwareConcurrency: 8 });
  let setting = 'high';
  const skips = (address: Partial<typeof config>) => {
    Object.assign(config, { lowspec: undefined, textureQuality: undefined }, address);
    return qualityMipSkip();
  };
  expect(skips({}), 'before there are settings').toBe(0);
  globalThis.Settings = { get: () => setting } as unknown as typeof Settings;
  expect([skips({}), skips({ lowspec: true }), skips({ textureQuality: 'medium' })]).toEqual([0, 2, 1]);
  setting = 'auto';
  // 'auto' is no key of QUALITY_MIP_SKIP, so such an address forces nothing and the setting
  // decides.
  expect([skips({}), skips({ textureQuality: 'auto' }), skips({ textureQuality: 'high' })]).toEqual([2, 2, 0]);
  // Two calls reached the detection, but the tier is kept after the first, so one line is logged.
  expect(info.mock.calls).toEqual([
    [
      '[textures] auto quality: low (this device alone would get high)' +
        ' (apple: no, s3tc: yes, memory: ?GB, cores: 8, maxTexture: ?)',
    ],
  ]);
});
