/*
 * Holds the WebGPU renderer against the WebGL one: both draw the same global scene with the same
 * camera, and the pictures may hardly differ. One pair of renderers serves all tests, while the
 * stage and the list of failures are renewed before each. Most tests put objects on the stage and
 * let `expectSamePicture` draw and judge them; where WebGL has no equal picture, the counters from
 * `stats()` or the reported failures are checked instead. The last group changes a recorded chunk
 * in many ways and counts how often it had to be recorded again.
 */
import * as THREE from 'three';
import { afterAll, beforeAll, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { createSkinnedMesh } from '../../platform/scene/createSkinnedMesh';
import { LitMaterial } from '../../platform/scene/LitMaterial';
import { Scenery } from '../../platform/scene/Scenery';
import { SceneTexture } from '../../platform/scene/SceneTexture';
import { StillBasicMaterial, StillLitMaterial } from '../../platform/scene/stillMaterials';
import { closeSight, openSight } from '../sight';
import { ball, newStage, ORIGIN, openTwins, patchwork, registered } from './testing/openTwins';
import type { TwinRenderers } from './testing/TwinRenderers';
import { WGPURenderer } from './WGPURenderer';

vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

let twins: TwinRenderers;
let stage: THREE.Object3D;

beforeAll(async () => {
  twins = await openTwins();
});
afterAll(() => twins.wgpu.destroy());
// Runs before the hooks of inner groups, so those already find an empty list of failures and a new
// stage. A failure left over from one test would otherwise fail the next one in
// `expectSamePicture`.
beforeEach(() => {
  stage = newStage();
  twins.failures.clear();
});

function drawWorld(): void {
  twins.both.clear();
  twins.both.render(scene, camera);
}

/**
 * The failures are compared first, so that a refused material is named before its effect on the
 * picture is. More than two colours are demanded because two blank pictures would agree perfectly.
 */
async function expectSamePicture(frame = drawWorld): Promise<void> {
  const { different, colours } = await twins.compare(frame);
  expect([...twins.failures]).toEqual([]);
  expect(colours).toBeGreaterThan(2);
  expect(different).toBeLessThan(0.005);
}

const basic = (settings: THREE.MeshBasicMaterialParameters) => new THREE.MeshBasicMaterial(settings);
/**
 * The settings come last and win over the defaults, here and in `custom`: a caller may replace the
 * opacity or the blending, but gets a transparent material unless it says otherwise.
 */
const glass = (color: number, settings = {}) => basic({ color, transparent: true, opacity: 0.6, ...settings });
const custom = (settings: THREE.MaterialParameters) => glass(0xa08040, { blending: THREE.CustomBlending, ...settings });
const set = <T extends object>(thing: T, fields: Partial<T>) => Object.assign(thing, fields);

/** With all its levels, and for DXT1 with holes that no renderer may show. */
function blocks(format: THREE.CompressedPixelFormat, blockSize: number): SceneTexture {
  // Blocks cover 4 by 4 pixels, and a smaller level still takes a whole one. With 8 bytes to a
  // block, side 16 gives 4 * 4 * 8 = 128 bytes, and sides 4, 2 and 1 give 8 each. The bytes follow
  // a formula, so every run sees the same picture.
  const levels = [16, 8, 4, 2, 1].map((side) => ({
    width: side,
    height: side,
    data: Uint8Array.from({ length: Math.ceil(side / 4) ** 2 * blockSize }, (_, i) => (i * i * 31 + 5) % 256),
  }));
  return set(new SceneTexture(levels, 16, 16, format), { needsUpdate: true });
}

function paint(canvas: HTMLCanvasElement, colour: string): HTMLCanvasElement {
  const pen = set(canvas.getContext('2d')!, { fillStyle: colour });
  // Strips one pixel wide, every third column, each as tall as its column number: the one at 30 is
  // 30 pixels high. A second call with another colour covers the same strips, so no new shape
  // appears.
  for (let x = 0; x < canvas.width; x += 3) pen.fillRect(x, 0, 1, x);
  return canvas;
}

/** Its upper half follows the last of many bones. */
function figure(material: THREE.Material, x: number, boneCount: number): THREE.Object3D {
  const { geometry } = ball(material, 0, 0.5);
  const { position } = geometry.attributes;
  const each = (row: (i: number) => number[]) => Array.from({ length: position.count }, (_, i) => row(i)).flat();
  // Turns height into the weight of the last bone; the first bone gets the remainder, so that the
  // two add up to 1. A vertex at height 0.2 follows the last bone by 0.7 and the first by 0.3.
  const share = (i: number) => position.getY(i) + 0.5;
  const indices = each(() => [0, boneCount - 1, 0, 0]);
  const weights = each((i) => [1 - share(i), share(i), 0, 0]);
  geometry.setAttribute('skinIndex', new THREE.Uint16BufferAttribute(indices, 4));
  geometry.setAttribute('skinWeight', new THREE.Float32BufferAttribute(weights, 4));
  const bones = Array.from({ length: boneCount }, () => new THREE.Bone());
  // The skeleton takes its inverse matrices while all bones still stand at the origin, so the turn
  // and lift given to the last bone afterwards bend the figure. The bones hang side by side under
  // the root, not on one another, and moving the last leaves the others in place.
  const root = new THREE.Object3D().add(createSkinnedMesh(geometry, material, new THREE.Skeleton(bones)), ...bones);
  bones[boneCount - 1].rotateZ(x).translateY(0.6);
  return root.translateX(x);
}

/**
 * Functions, not finished objects: the names alone are needed when the tests are listed, and the
 * objects are built inside the running test, after the renderers have been opened and the stage
 * renewed.
 */
const SCENES: Record<string, () => THREE.Object3D[]> = {
  'light on the front, the back, both sides and a mirror image': () => {
    const balls = [THREE.FrontSide, THREE.BackSide, THREE.DoubleSide, THREE.FrontSide].map((side, i) =>
      ball(new LitMaterial({ side, map: patchwork(), alphaTest: 0.4, emissive: 0x200000 }), 0.8 * i - 1.2, 0.4),
    );
    // The negative scale reverses the winding of the triangles, so front and back must be swapped
    // for this ball. The uneven scale also bends the normals unless they are transformed by the
    // inverse transpose.
    balls[3].scale.set(-1, 3, 1);
    return balls;
  },
  'a map that is shifted and repeated, under vertex colours': () => {
    const map = set(patchwork(), { wrapS: THREE.RepeatWrapping, wrapT: THREE.MirroredRepeatWrapping });
    // Both coordinates leave the range from 0 to 1, so both ways of wrapping show: u runs from 0.3
    // to 2.3 and v from 0.1 to 3.1.
    map.offset.set(0.3, 0.1);
    map.repeat.set(2, 3);
    return [ball(basic({ map, vertexColors: true }))];
  },
  'the three kinds of blocks': () => [
    ball(glass(0xffffff, { map: blocks(THREE.RGB_S3TC_DXT1_Format, 8) }), -1, 0.5),
    ball(glass(0xffffff, { map: blocks(THREE.RGBA_S3TC_DXT3_Format, 16) }), 0, 0.5),
    ball(glass(0xffffff, { map: blocks(THREE.RGBA_S3TC_DXT5_Format, 16) }), 1, 0.5),
  ],
  'textures that have not arrived': () => {
    const waiting = new SceneTexture([], 0, 0);
    const part = registered('staticobj');
    part.uniforms.texture1.value = part.uniforms.texture2.value = waiting;
    return [
      ball(new LitMaterial({ map: waiting }), -1, 0.5),
      ball(part, 0, 0.5),
      ball(basic({ map: waiting }), 1, 0.5),
    ];
  },
  'a lamp at night, beside the wall that it hangs on': () => {
    const lamp = registered('staticobj');
    // The whole entry is replaced, not the value in it, so another material that held the old
    // entry would keep its own tint.
    lamp.uniforms.worldTint = { value: new THREE.Color(1, 1, 1) };
    return [ball(lamp, -0.7, 0.7), ball(registered('staticobj'), 0.7, 0.7)];
  },
  'blending of each kind, also of what is not transparent': () => [
    ball(basic({ map: patchwork() }), 0, 1.4).translateZ(-2),
    ball(basic({ color: 0x804000, blending: THREE.AdditiveBlending }), -1.2, 0.4),
    ball(custom({ blendEquation: THREE.MaxEquation }), -0.4, 0.4),
    ball(custom({ blendEquation: THREE.ReverseSubtractEquation, blendDst: THREE.OneFactor }), 0.4, 0.4),
    ball(custom({ blendSrc: THREE.DstColorFactor, blendDst: THREE.SrcColorFactor }), 1.2, 0.4),
  ],
  'glass by its order, then from far to near, then the older first': () => [
    ball(glass(0xff0000, { depthWrite: false })),
    ball(glass(0x00ff00, { depthWrite: false })),
    set(ball(glass(0x0000ff, { depthWrite: false }), 0.5).translateZ(1), { renderOrder: -1 }),
    ball(glass(0xffff00, { depthTest: false }), -0.5).translateZ(-1),
    new THREE.Sprite(new THREE.SpriteMaterial({ map: patchwork() })).translateZ(-0.5),
  ],
  'glass that shows its back through its front': () => [
    ball(glass(0xffffff, { side: THREE.DoubleSide, vertexColors: true })),
  ],
  'skeletons of few and of many bones': () => [
    figure(new LitMaterial(), -1, 3),
    figure(basic({ map: patchwork() }), 0.1, 300),
    figure(new LitMaterial({ color: 0xff8000 }), 1, 2),
  ],
  'a sprite that is turned, and hangs by its corner': () => {
    const sprite = new THREE.Sprite(new THREE.SpriteMaterial({ map: patchwork(), rotation: 0.5, color: 0xff8080 }));
    // The sprite hangs and turns about this point of its picture. With a width of 1.5 it reaches
    // 0.15 to the left and 1.35 to the right before the turn; the scale has to be applied first,
    // or the picture would be skewed.
    sprite.center.set(0.1, 0.2);
    sprite.scale.set(1.5, 0.7, 1);
    return [sprite];
  },
  'points that shrink with the distance, and points that do not': () =>
    [true, false].map((sizeAttenuation, i) => {
      // The size is in units of the world for the first, 1.3, and in pixels for the second, 14.
      const material = new THREE.PointsMaterial({ map: patchwork(), size: i ? 14 : 1.3, sizeAttenuation });
      // Points take their texture coordinates from the place within each point, so the map must
      // show even though the geometry has none.
      return new THREE.Points(new THREE.TetrahedronGeometry(0.7).deleteAttribute('uv'), material).translateX(i - 0.5);
    }),
  'lines in a strip and in pieces': () => [
    new THREE.Line(new THREE.PlaneGeometry(2, 2).rotateZ(0.3), new THREE.LineBasicMaterial({ color: 0xff0000 })),
    new THREE.AxesHelper(1.5).rotateZ(1),
  ],
  'more draws than the first ring of records holds': () => {
    const { geometry, material } = ball(new LitMaterial(), 0, 0.1);
    // Geometry and material are shared, but each mesh has its own matrix and so needs a record of
    // its own. The meshes wind outwards in a spiral, up to 1.499 from the middle.
    const spread = (i: number) => new THREE.Mesh(geometry, material).rotateZ(i).translateX(i / 1000);
    return Array.from({ length: 1500 }, (_, i) => spread(i));
  },
};

test.for(Object.keys(SCENES))('both renderers draw %s', async (name) => {
  stage.add(...SCENES[name]());
  await expectSamePicture();
});

/** Along the stage, past what stands on it. */
function lookPast(): void {
  const head = ORIGIN.clone().add({ x: -1, y: 1.8, z: 0.4 });
  // The line runs 5 along x, from 1 before the origin to 4 beyond it, at one height and depth. It
  // is closed when the running test ends, so this may be called only from within a test.
  openSight(head.clone().setX(ORIGIN.x + 4), head);
  onTestFinished(closeSight);
}

test('every registered shader has a twin that draws the same, also where still things give way', async () => {
  lookPast();
  for (const name of ShaderManager.materials.keys()) {
    const seeThrough = registered(name, { transparent: true, opacity: 0.8, alphaTest: 0.3 });
    // The hook before each test runs just once for this whole loop, so every shader asks for a
    // stage of its own.
    newStage().add(ball(registered(name), -0.7, 0.7), ball(seeThrough, 0.7, 0.7));
    const { different } = await twins.compare(drawWorld);
    // The name is part of the compared value, so that a mismatch tells which shader it was.
    expect([name, different < 0.005, ...twins.failures]).toEqual([name, true]);
  }
});

test.for([StillLitMaterial, StillBasicMaterial])('%o gives way alike in both renderers', async (Kind) => {
  const settings = { map: patchwork(), alphaTest: 0.3, transparent: true };
  stage.add(ball(new Kind(), -0.7, 0.7), ball(new Kind(settings), 0.7, 0.7));
  const { picture } = await twins.compare(drawWorld);
  lookPast();
  await expectSamePicture();
  // Two renderers that both ignored the open sight would still agree with each other, so the
  // picture is also held against the one taken before it was opened.
  expect((await twins.compare(drawWorld)).picture).not.toBe(picture);
});

/**
 * Wraps plain values as uniforms. No shader source is given, so three.js fills in its default one,
 * and materials made here differ by the names of their uniforms.
 */
const shader = (values: Record<string, unknown>, settings?: THREE.ShaderMaterialParameters) =>
  new THREE.ShaderMaterial({
    uniforms: Object.fromEntries(Object.entries(values).map(([name, value]) => [name, { value }])),
    ...settings,
  });

test('a shine covers the whole of its part, 5 km out and without being pulled towards the camera', async () => {
  const white = new THREE.Color(1, 1, 1);
  const root = figure(new LitMaterial({ color: 0x400000 }), 0.3, 3);
  const { geometry, skeleton } = root.children[0] as THREE.SkinnedMesh;
  const glow = { uBaseGlow: 1, uPrimary: white, uSecondary: white, uBoundsCenter: white, uSweepCount: 0, uPrism: 0 };
  // Shares geometry and skeleton with the body, so both surfaces lie at exactly the same depth,
  // bent by the same bones.
  const shine = createSkinnedMesh(geometry, shader(glow, { depthWrite: false }), skeleton);
  stage.add(root.add(shine), ball(new LitMaterial(), -1, 0.3));
  await expectSamePicture(() => {
    // What is white all over, for WebGL to draw in its place.
    const { material } = shine;
    twins.both.clear();
    twins.wgpu.render(scene, camera);
    // Without a depth test WebGL paints the part white everywhere, so each pixel where the WebGPU
    // shine loses against the body counts as a difference. The shine's own material is put back
    // afterwards, ready for another drawing.
    shine.material = basic({ depthTest: false });
    twins.gl.render(scene, camera);
    shine.material = material;
  });
});

test('the programs of the dragon egg draw without an error', async () => {
  const tint = new THREE.Color(1, 0.5, 0);
  const egg = { baseTex: patchwork(), mrTex: patchwork(), c1: patchwork(), stage: 2 };
  stage.add(...[{ tint }, { tint, alpha: 1, clock: 2 }, egg].map((values) => ball(shader(values))));
  // WebGL is left out, because it would draw these materials with the default source of three.js.
  // What is checked is that nothing fails and that the second drawing makes three calls, one for
  // each ball.
  const drawOnce = () => twins.wgpu.render(scene, camera);
  await twins.compare(drawOnce);
  const { calls } = twins.wgpu.stats();
  await twins.compare(drawOnce);
  expect([twins.wgpu.stats().calls - calls, ...twins.failures]).toEqual([3]);
});

test('a canvas that is painted anew shows it, with its smaller levels, and costs no new bind group', async () => {
  const canvas = paint(set(document.createElement('canvas'), { width: 300, height: 200 }), 'red');
  const map = new THREE.CanvasTexture(canvas);
  stage.add(new THREE.Mesh(new THREE.PlaneGeometry(2, 2), glass(0xffffff, { map })));
  await expectSamePicture();
  const { materialGroups } = twins.wgpu.stats();
  paint(canvas, 'lime');
  map.needsUpdate = true;
  await expectSamePicture();
  // A bind group is tied to the texture it was made with, so an unchanged count means that the new
  // picture went into the existing texture.
  expect(twins.wgpu.stats().materialGroups).toBe(materialGroups);
});

test('a window of its own is cleared and drawn inside its box alone, also half off the canvas', async () => {
  const { both } = twins;
  const colour = both.getClearColor(new THREE.Color());
  stage.add(ball(new LitMaterial({ map: patchwork() })));
  await expectSamePicture(() => {
    drawWorld();
    // The box at -20 is 60 wide, so 40 columns of it remain on the canvas. The full picture drawn
    // before must survive around both boxes.
    for (const x of [-20, 500]) {
      both.setViewport(x, 10, 60, 50);
      both.setScissor(x, 10, 60, 50);
      both.setScissorTest(true);
      both.setClearColor(0xff00ff, 0.5);
      drawWorld();
    }
    // The renderers are shared with the tests that follow, so scissor, viewport and clear colour
    // are all put back.
    both.setScissorTest(false);
    both.setViewport(0, 0, both.domElement.width, both.domElement.height);
    both.setClearColor(colour, 1);
  });
});

test('a material without a twin is told once and left out, until the node gets another', async () => {
  const stranger = ball(new THREE.MeshNormalMaterial(), 1, 0.5);
  stage.add(ball(new LitMaterial()), stranger, ball(basic({ wireframe: true })));
  const onFail = vi.spyOn(twins.wgpu as { onFail(reason: string): void }, 'onFail');
  await twins.compare(drawWorld);
  await twins.compare(drawWorld);
  // One call for two drawings, although the wireframe ball stands on the stage as well.
  expect(onFail.mock.calls).toEqual([['something this renderer cannot draw yet (MeshNormalMaterial)']]);

  twins.failures.clear();
  stage.remove(stage.children[2]);
  // The node stays the same and only its material changes, so having been left out before must not
  // keep it out now.
  stranger.material = new LitMaterial();
  await expectSamePicture();
});

test('a software adapter is refused where hardware is asked for', async () => {
  // Bound before the spy takes its place; otherwise the replacement would call itself. Only the
  // next request gets the fallback adapter.
  const request = navigator.gpu.requestAdapter.bind(navigator.gpu);
  vi.spyOn(navigator.gpu, 'requestAdapter').mockImplementationOnce(() => request({ forceFallbackAdapter: true }));
  await expect(WGPURenderer.create(twins.gl, { requireHardware: true })).rejects.toThrow('software');
});

describe('a recorded chunk', () => {
  let chunk: Scenery;
  let part: THREE.Mesh<THREE.BufferGeometry, THREE.ShaderMaterial>;
  let hidden: THREE.Object3D;
  let effect: THREE.Object3D;
  let tree: THREE.Object3D;

  beforeEach(async () => {
    chunk = set(new Scenery(), { name: 'CHUNK_32_32' });
    part = ball(registered('staticobj'), -0.8, 0.6) as typeof part;
    hidden = set(ball(registered('terrain'), 0, 0.3), { visible: false });
    effect = new THREE.Object3D().add(ball(registered('particle'), 0, 0.4)).translateY(1);
    tree = ball(registered('staticobj_tree', { transparent: true, alphaTest: 0.5 }), 0.8, 0.6);
    stage.add(chunk.add(new THREE.Object3D().add(part), hidden, effect, tree));
    // Nothing has been drawn yet, so without this the tree would be settled while the world
    // matrices are still the identity.
    chunk.updateWorldMatrix(true, true);
    chunk.settle(tree);
    // Also gets the chunk recorded, so that the tests below count only what their change causes.
    await expectSamePicture();
  });

  // A WebGPU bundle fixes pipelines, bind groups, buffers and draw ranges when it is recorded, but
  // not what the buffers contain. Hence moving a part or squashing its vertices in place costs no
  // recording, while another texture, larger buffers or a shorter draw range costs one. The
  // changes are functions because the parts they touch are made anew before each test.
  const CHANGES: [string, recordings: number, change: () => unknown][] = [
    ['nothing happens', 0, () => {}],
    ['a part moves', 0, () => part.translateY(-0.5)],
    ['a part gets another cell of its lightmap', 0, () => part.material.uniforms.vLmOffset.value.set(0, 0)],
    ['an effect gets a particle', 0, () => effect.add(ball(registered('particle'), 1, 0.4))],
    ['vertices change in place', 0, () => part.geometry.scale(1, 0.5, 1)],
    ['a part is added', 1, () => part.parent!.add(ball(registered('staticobj'), 0, 0.4))],
    ['a still thing of glass gets a solid part', 1, () => chunk.settle(tree.add(ball(registered('staticobj'), 0, 2)))],
    ['a part is removed', 1, () => part.removeFromParent()],
    ['what a part hangs on is hidden', 1, () => (part.parent!.visible = false)],
    ['a hidden part is shown', 1, () => (hidden.visible = true)],
    ['a part gets another material', 1, () => (part.material = registered('terrain'))],
    ['a part gets another geometry', 1, () => (part.geometry = ball(part.material, 0, 0.2).geometry)],
    ['a material gets another texture', 1, () => (part.material.uniforms.texture1.value = patchwork(7))],
    ['a texture is disposed of', 1, () => part.material.uniforms.texture2.value.dispose()],
    ['a geometry is disposed of', 1, () => part.geometry.dispose()],
    ['vertices outgrow their buffers', 1, () => part.geometry.copy(ball(part.material).geometry.toNonIndexed())],
    ['less of a geometry is drawn', 1, () => part.geometry.setDrawRange(30, 150)],
    ['a part turns to glass', 1, () => set(part.material, { transparent: true, needsUpdate: true })],
    ['a part is merged away', 1, () => set(part, { __tbMergedAway: true, layers: set(part.layers, { mask: 0 }) })],
    ['its bundle is voided', 1, () => twins.wgpu.invalidateBundles()],
  ];

  test.for(CHANGES)('when %s it looks right, after %i recordings', async ([, recordings, change]) => {
    const before = twins.wgpu.stats().chunkRecords;
    change();
    // Drawn once by WebGPU alone, so the difference in the counter belongs to this change. The
    // comparison after it catches a recording that was kept although it had become stale.
    twins.wgpu.render(scene, camera);
    expect(twins.wgpu.stats().chunkRecords - before).toBe(recordings);
    await expectSamePicture();
  });

  test('gives its slots back some time after it has left, and is recorded anew when it returns', async () => {
    const { freeSlots } = twins.wgpu.stats();
    chunk.removeFromParent();
    // This many drawings without the chunk must be enough for its bundle to be dropped and at
    // least two slots to come free.
    for (let pass = 0; pass < 240; pass++) twins.wgpu.render(scene, camera);
    expect(twins.wgpu.stats().chunkBundles).toBe(0);
    expect(twins.wgpu.stats().freeSlots).toBeGreaterThanOrEqual(freeSlots + 2);
    stage.add(chunk);
    await expectSamePicture();
  });
});
