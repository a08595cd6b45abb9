/*
 * Checks that pictures arriving late or for a former owner or visit are not shown, and that bad
 * entries in the website's list are passed over. The website and the texture quality are mocked
 * and the clock is faked, so waits of a minute pass at once.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { qualityMipSkip } from '../../loaders/textures/textureQuality';
import { _ClanFlags } from './ClanFlags';
import { _ClanPhoto } from './ClanPhoto';
import { askSite, fetchSitePicture, showPicture } from './sitePictures';

vi.mock('./sitePictures');
vi.mock('../../loaders/textures/textureQuality');

beforeEach(() => {
  vi.useFakeTimers();
  // Resetting drops implementations too, so the default fetch is set after it.
  vi.resetAllMocks();
  // The name carries the requested path, by which `shown` tells the pictures apart.
  vi.mocked(fetchSitePicture).mockImplementation(async (name) => Object.assign(new THREE.Texture(), { name }));
});
afterEach(() => void vi.useRealTimers());

const shown = () => vi.mocked(showPicture).mock.calls.map(([, picture]) => picture.name);

// Either side of the 60 seconds for which the photo looks for its frame.
test.for([
  [59_000, ['/clan-photo/8']],
  [61_000, []],
] as const)("a frame that comes %i ms late shows %j, and never an earlier owner's photo", async ([late, expected]) => {
  const map = { mapIdx: 40, rootObj: new THREE.Object3D() };
  vi.stubGlobal('GZM', { map });
  const photo = new _ClanPhoto();
  await photo.setOwner(7);
  await photo.setOwner(8);
  await vi.advanceTimersByTimeAsync(late);
  const picture = Object.assign(new THREE.Texture(), { path: 'HOUSE/ch_clanphoto.dds' });
  map.rootObj.add(new THREE.Mesh(undefined, new THREE.MeshLambertMaterial({ map: picture })));
  await vi.runAllTimersAsync();
  expect(shown()).toEqual(expected);
});

test('of a muddled list only the sound flags are fetched, small on a low tier, and none hangs after leaving', async () => {
  const materials = [{ texturePath: 'A/CLANFLAG_DEFAULT1.DDS' }, { texturePath: 'A/CLANFLAG_DEFAULT2.DDS' }];
  const decoModelMgr = { data: { materials }, _createMaterial() {} };
  const flags = new _ClanFlags();
  const visit = (mapIdx: number) => {
    vi.stubGlobal('GZM', { map: { mapIdx, decoModelMgr } });
    flags.update();
  };
  // In turn: no entry, a slot below 1, a slot beyond the two cloths, and a clan that is no number.
  const strays = [null, { slot: 0, clan_id: 1 }, { slot: 3, clan_id: 1 }, { slot: 1, clan_id: '../x' }];
  vi.mocked(askSite).mockResolvedValue([...strays, { slot: '2', clan_id: 57, v: 'a&b' }]);
  vi.mocked(qualityMipSkip).mockReturnValue(1);
  visit(2);
  await vi.runAllTimersAsync();
  expect(vi.mocked(fetchSitePicture).mock.calls).toEqual([['/clan-flag/57?v=a%26b', 256, 512]]);

  // The zone is left while the picture is under way, so only the first visit's flag is shown.
  vi.mocked(fetchSitePicture).mockImplementation(async () => {
    visit(1);
    return new THREE.Texture();
  });
  visit(2);
  await vi.runAllTimersAsync();
  expect(shown()).toEqual(['/clan-flag/57?v=a%26b']);
});
