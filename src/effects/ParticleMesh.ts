import * as THREE from 'three';
import { PlacedMesh } from '../platform/scene/PlacedGroup';
import { VALUE } from './values';

let sharedGeometry: THREE.BufferGeometry | undefined;

/** The plane that every particle of the page draws, v running down from its upper edge. */
export function getSharedGeometry(): THREE.BufferGeometry {
  if (!sharedGeometry) {
    sharedGeometry = new THREE.PlaneGeometry(1, 1);
    const { uv } = sharedGeometry.attributes;
    for (let i = 0; i < uv.count; i++) uv.setY(i, 1 - uv.getY(i));
    sharedGeometry.__sharedAcrossMaps = true;
  }
  return sharedGeometry;
}

/** What a single particle is drawn with. Its colour and its sprite are read from the particle's numbers as it is drawn. */
export class ParticleMesh extends PlacedMesh<THREE.ShaderMaterial> {
  constructor(
    values: Float64Array,
    source: THREE.ShaderMaterial,
    texture: THREE.Texture,
    columns: number,
    rows: number,
  ) {
    super(getSharedGeometry(), source.clone());
    const cell = () => Math.trunc(values[VALUE.TEXTURE_INDEX]);
    Object.assign(this.material.uniforms, {
      texture1: { value: texture },
      uvScale: { value: new THREE.Vector2(1 / columns, 1 / rows) },
      uvOffset: {
        value: {
          get x() {
            return (cell() % columns) / columns;
          },
          // The files count on the row being told by the number of rows.
          get y() {
            return Math.trunc(cell() / rows) / rows;
          },
        },
      },
      vColor: {
        value: {
          get r() {
            return values[VALUE.RED];
          },
          get g() {
            return values[VALUE.GREEN];
          },
          get b() {
            return values[VALUE.BLUE];
          },
        },
      },
      vAlpha: {
        get value() {
          return values[VALUE.ALPHA];
        },
      },
    });
  }
}
