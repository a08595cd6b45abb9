/*
 * Follows damage floats from the amount given to the pool they end in, with stubbed settings,
 * scene and page. Each test gets a new `_DamageRender`. Time passes either by `damage.update`
 * directly or by `AnimationHandler.update`, which reaches the floats only because the first one
 * registered their owner there.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { AnimationHandler } from '../../platform/scene/AnimationHandler';
import { Font } from '../../util/Font';
import { _DamageRender } from './DamageRender';

const HERE = new THREE.Vector3(5200, 5200, 12.4);
const settings = { showDamage: true };

let damage: _DamageRender;

beforeEach(() => {
  settings.showDamage = true;
  vi.stubGlobal('Settings', { get: () => settings.showDamage });
  vi.stubGlobal('scene', new THREE.Scene());
  vi.stubGlobal('document', { hidden: false });
  // Equal text in an equal font gives the same picture. Its name records both for `look`, and its
  // 60 by 40 pixels become the float's full size.
  const pictures = new Map<string, THREE.Texture>();
  vi.spyOn(Font, 'createTEXTure').mockImplementation((font, text) => {
    const name = `${text} in font ${font}`;
    const picture = pictures.get(name) ?? Object.assign(new THREE.Texture({ width: 60, height: 40 }), { name });
    pictures.set(name, picture);
    return picture;
  });
  damage = new _DamageRender();
});

const look = ({ renderSprite }: _DamageRender['sprites'][number]) => {
  const { map, color } = renderSprite.material;
  return [map!.name, color.getHex()];
};

test('only real amounts float, each in its colour', () => {
  const { BIG, SMALL } = { BIG: Font.FONT.OUTLINE_BOLD_24, SMALL: Font.FONT.OUTLINE_BOLD_12 };
  // What `| 0` makes of these isn't above 0: 0.9 and NaN become 0, 2 ** 31 becomes -2147483648,
  // and 2 ** 32 - 1 becomes -1.
  for (const nothing of [0, -5, 0.9, 2 ** 31, 2 ** 32 - 1, Number.NaN]) {
    damage.add(nothing, HERE);
    damage.addGain(nothing, HERE, false);
  }
  expect(damage.sprites).toEqual([]);
  damage.add(1234.9, HERE);
  damage.add(7, HERE, damage.COLOR.TAKEN);
  damage.addMiss(HERE);
  damage.addGain(250, HERE, true);
  damage.addGain(30, HERE, false);
  expect(damage.sprites.map(look)).toEqual([
    [`1234 in font ${BIG}`, 0xf2f5fa],
    [`7 in font ${BIG}`, 0xff5c6e],
    [`Miss in font ${BIG}`, 0xb9c4d6],
    [`+250 in font ${SMALL}`, 0x4aa8ff],
    [`+30 in font ${SMALL}`, 0x5cff6a],
  ]);

  settings.showDamage = false;
  damage.add(1, HERE);
  settings.showDamage = true;
  vi.stubGlobal('document', { hidden: true });
  damage.add(1, HERE);
  expect(damage.sprites.length, 'those in flight go on').toBe(5);
});

test('floats at one spot fan out, unless the others are faint or elsewhere', () => {
  const offsets = () => damage.sprites.map(({ offset }) => offset.toArray());
  // Odd steps go right and even ones left, each 26 pixels higher. Step 3 is the second on the
  // right: 12 + 9 = 21 and -3 * 26 = -78.
  for (let i = 0; i < 7; i++) damage.add(1, HERE);
  expect(offsets()).toEqual([
    [0, 0],
    [12, -26],
    [-12, -52],
    [21, -78],
    [-21, -104],
    [30, -130],
    [-30, -156],
  ]);
  // 1.5 m away is beyond the 1.4 m of a shared spot, so this one starts its own fan.
  damage.add(1, HERE.clone().setX(5201.5));
  expect(offsets()[7]).toEqual([0, 0]);
  // At 0.6 s the seven still hold their places, as a float does for 1.15 s, so the next one gets
  // step 7. At 1.2 s they have given them up, though they are still in flight, and the newest two
  // begin again from below.
  damage.update(0.6);
  damage.add(1, HERE);
  expect(offsets()[8]).toEqual([39, -182]);
  damage.update(0.6);
  for (let i = 0; i < 2; i++) damage.add(1, HERE);
  expect(offsets().slice(9), 'never on the one that is still to be read').toEqual([
    [0, 0],
    [12, -26],
  ]);
});

test('a float rises, fades, and is used again as if it were new', () => {
  damage.add(1, HERE);
  const [float] = damage.sprites;
  const { material } = float.renderSprite;
  AnimationHandler.update(0.5);
  expect([material.opacity, float.scale.x]).toEqual([1, 60]);
  // One second old, half a second into the fade: the size is 1 - 0.7 * 0.5 = 0.65, so 60 by 40
  // becomes 39 by 26, and it has risen 0.35 m.
  AnimationHandler.update(0.5);
  expect([material.opacity, float.scale.x, float.scale.y]).toEqual([0.5, 39, 26]);
  expect(float.position.z).toBeCloseTo(12.75);
  AnimationHandler.update(0.5);
  expect(damage.sprites, 'at the very end of its life').toEqual([float]);
  AnimationHandler.update(0.01);
  expect([damage.sprites.length, scene.children.length, damage.isPlaying]).toEqual([0, 0, false]);

  // The pool holds just the float that ended, so it comes back and needs its opacity, size and age
  // set anew.
  damage.add(2, HERE);
  expect(damage.sprites).toEqual([float]);
  expect([material.opacity, float.scale.x, damage.isPlaying]).toEqual([1, 60, true]);
});

test('a great fight leaves no more than 128 spent floats behind', () => {
  const fight = () => {
    for (let i = 0; i < 200; i++) damage.add(1, HERE);
    const floats = new Set(damage.sprites);
    // Past the lifetime of 1.5 s, so all 200 end at once: the pool takes 128 and lets 72 go. The
    // second fight uses those 128 and makes 72 new ones.
    damage.update(1.6);
    return floats;
  };
  const first = fight();
  expect([...fight()].filter((float) => first.has(float)).length).toBe(128);
});
