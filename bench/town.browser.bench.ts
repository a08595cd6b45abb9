/*
 * Encodes a made-up town of nine chunks into in-memory game files, opens it through the map code
 * and sets out three comparisons on it. In each, `prepare` does the costly work beforehand and
 * hands back `ours`, which goes through the map code, and `other`, a reference job for it. The
 * opened map is made on first use and then shared, so what one comparison does to it is still
 * there for the next. The last one also replaces the global loader and loads fresh maps, borrowing
 * just one chunk from the shared map.
 */
import * as THREE from 'three';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeLightmap } from '#sampleworld/formats/zones/encodeLightmap';
import { MAP_BOUNDS_PATH } from '#src/datamanagers/dataPaths';
import { PARSE_BUDGET_MS, ParseQueue } from '#src/loaders/transfer/ParseQueue';
import type { MapObject } from '#src/loaders/zones/ZoneChunkData';
import { MapManager } from '#src/maps/MapManager';
import { enterZone, openWorld } from '#src/maps/testing/openWorld';
import { encodeMapBounds, type Files, folderOf, stand, zoneFiles } from '#src/maps/testing/testZone';
import { WorldScene } from '#src/platform/scene/WorldScene';
import type { Comparison } from './measure';
import { createRenderer } from './support/createRenderer';

const FOLDER = folderOf('ONE');
const CHUNKS = [31, 32, 33].flatMap((x) => [31, 32, 33].map((y) => [x, y] as const));
/** Along a chunk's side; with the ground that makes a town of 900 things that can be run into. */
const HOUSES = 10;

/** Nine chunks full of houses, each with light of its own. */
function town(): Files {
  const objects = Object.fromEntries(
    CHUNKS.map(([x, y]) => {
      const buildings: MapObject[] = [];
      for (let i = 0; i < HOUSES ** 2; i++) {
        // Houses stand 16 units apart, starting 8 from the edge, so ten of them fill a side of
        // 160. Rows of chunks count downwards while y grows upwards, hence 64 - y. In chunk 32_32,
        // house 37 has column 7 and row 3, which gives x = 5120 + 8 + 112 = 5240 and y = 5120 + 8
        // + 48 = 5176.
        const place = [x * 160 + 8 + 16 * (i % HOUSES), (64 - y) * 160 + 8 + 16 * Math.floor(i / HOUSES)] as const;
        buildings.push(stand(i % 3, ...place, 10));
      }
      return [`${x}_${y}`, { buildings }];
    }),
  );
  const files = zoneFiles('ONE', objects);
  // The bounds name the same chunks as the files, as one string in the form "31_31 31_32 31_33 …".
  files[MAP_BOUNDS_PATH] = encodeMapBounds({ ONE: Object.keys(objects).join(' ') });
  for (const mesh of ['PLATE', 'WALL', 'POST']) {
    // Six segments along each edge give 6 sides of 36 squares, so 432 triangles a box: enough that
    // testing each triangle costs something.
    const { attributes, index } = new THREE.BoxGeometry(8, 8, 4, 6, 6, 6);
    const uv = [attributes.uv.array, attributes.uv.array];
    files[`${FOLDER}${mesh}.QMS`] = encodeMesh({ vertices: attributes.position.array, faces: index!.array, uv });
  }
  const part = { name: '', filePath: '', lightmapIndex: 0, pixelsPerObject: 64, objectsPerRow: 16, objectIndex: 0 };
  const parts = new Map([0, 1].map((number) => [number, part]));
  // The 100 entries match HOUSES squared, written out here, so the two numbers have to change
  // together. One `part` record serves them all, since nothing here changes it.
  const light = { objects: new Map(Array.from({ length: 100 }, (_, i) => [i, { parts }])), textures: ['LIGHT.DDS'] };
  for (const chunk of Object.keys(objects)) {
    files[`${FOLDER}${chunk}/LIGHTMAP/BUILDINGLIGHTMAPDATA.LIT`] = encodeLightmap(light);
  }
  return files;
}

/** The middle of the town, with everything around it there. */
const VIEWER = { x: 5200, y: 5196 };
const FEET = 10;

let opened: MapManager | undefined;

/**
 * The first call builds and enters the town; later calls return that same map, whatever state it
 * has been left in.
 */
function openTown(): MapManager {
  opened ??= enterZone(openWorld(town()), new MapManager(), 1, VIEWER);
  return opened;
}

/** How many things one can run into. */
const count = (map: MapManager) => map.colObjects.length;

export default [
  {
    name: 'a ground probe and a wall sweep in a town of 900 things / testing every mesh',
    limit: 0.1,
    prepare() {
      const map = openTown();
      // Nine chunks of 100 houses must give at least 900. Without this check a town that failed to
      // load would leave the probes little to test, and the figures would mean nothing.
      if (count(map) < 900) throw new Error(`The town has only ${count(map)} things`);
      const ray = new THREE.Raycaster();
      const down = new THREE.Vector3(0, 0, -1);
      const north = new THREE.Vector3(0, 1, 0);
      return {
        ours() {
          map.findHighPoint(VIEWER.x, VIEWER.y, FEET + 1);
          map.isMoveBlocked(VIEWER.x, VIEWER.y, FEET, VIEWER.x, VIEWER.y + 0.2);
        },
        other() {
          // Both probes share one raycaster, and the second leaves `far` at 0.5, so the range has
          // to be opened again before looking down.
          ray.far = Number.POSITIVE_INFINITY;
          // `origin.set` changes the ray's own vector and returns it, so no new vector is made
          // during the measured call.
          ray.set(ray.ray.origin.set(VIEWER.x, VIEWER.y, FEET + 1), down);
          ray.intersectObjects(map.colObjects);
          ray.far = 0.5;
          ray.set(ray.ray.origin.set(VIEWER.x, VIEWER.y, FEET + 1), north);
          ray.intersectObjects(map.colObjects);
        },
      };
    },
  },
  {
    name: 'a frame over the whole town / three.js drawing the same visible meshes bare',
    limit: 1.5,
    prepare() {
      const map = openTown();
      const world = new WorldScene();
      // The global is set before `addToScene`, which is handed no scene of its own.
      globalThis.scene = world;
      map.addToScene();
      const camera = new THREE.PerspectiveCamera(45, 16 / 9, 0.1, 4000);
      camera.up.set(0, 0, 1);
      camera.position.set(VIEWER.x, VIEWER.y - 10, FEET + 5);
      camera.lookAt(VIEWER.x, VIEWER.y + 40, FEET);
      // No render has happened yet, so the matrices are brought up to date by hand. The frustum
      // and the world matrices read below would otherwise be stale.
      camera.updateMatrixWorld();
      world.updateMatrixWorld();

      const bare = new THREE.Scene();
      const view = new THREE.Frustum().setFromProjectionMatrix(
        new THREE.Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse),
      );
      // Collects the meshes that are visible and within the camera's view. Geometry and material
      // are shared with the originals, so the two scenes differ in their structure and upkeep, not
      // in what is drawn.
      map.rootObj.traverseVisible((node) => {
        if (!(node instanceof THREE.Mesh) || !view.intersectsObject(node)) return;
        const mesh = new THREE.Mesh(node.geometry, node.material);
        // The copies hang directly below the bare scene, so the world transform of the original
        // has to become their local one.
        node.matrixWorld.decompose(mesh.position, mesh.quaternion, mesh.scale);
        bare.add(mesh);
      });

      const { renderer, stub } = createRenderer();
      const ours = () => {
        map.setViewerInfo(VIEWER);
        map.update(1 / 60);
        renderer.render(world, camera);
      };
      const other = () => renderer.render(bare, camera);
      // Both ways run once before measuring, which gets first-time work such as uploads and shader
      // compiling out of the way. By default three.js counts draw calls afresh for each render, so
      // the number read next is that of the bare scene, drawn last.
      ours();
      other();
      const drawn = renderer.info.render.calls;
      if (drawn < 100) throw new Error(`Only ${drawn} meshes are in sight`);
      stub();
      return { ours, other };
    },
  },
  {
    name: 'a frame while the town streams in / the parse budget and the ground of one chunk',
    limit: 1.1,
    prepare() {
      const chunk = openTown().chunks.get(3232)!;
      const { files } = openWorld(town());
      const queue = new ParseQueue();
      // Everything has arrived at once, and waits for its turn.
      TORVLoader.load = (path, callback, errorCallback) => {
        const file = files[path];
        // `slice` copies the bytes into a buffer of their own, so the encoded town stays intact
        // for the next load whatever becomes of this one. A path without a file gets an empty
        // buffer.
        const response = typeof file === 'object' ? file.slice().buffer : new ArrayBuffer();
        // An empty response also waits in the queue, but its turn calls the error callback with
        // 404 instead of the normal one.
        queue.push(
          { callback: response.byteLength ? callback : () => errorCallback?.(404), response, path, npc: false },
          false,
        );
      };
      return {
        ours() {
          // Once everything has been parsed, another map starts loading, so that later calls find
          // work to drain again.
          if (queue.backlog === 0) {
            const map = new MapManager();
            map.setMap(1, () => map.setViewerInfo(VIEWER));
          }
          queue.drain();
        },
        other() {
          // Spins until the whole parse budget has passed, then builds the ground of one chunk on
          // top of it.
          const end = performance.now() + PARSE_BUDGET_MS;
          while (performance.now() < end);
          chunk._buildTerrain();
        },
      };
    },
  },
] satisfies Comparison[];
