import * as THREE from 'three';
import { QQ_TICK_PER_SEC } from '../constants/units';
import { ALIGN_TYPE } from '../loaders/ParticleSystemData';
import { copyQuietly } from '../platform/scene/quietRotation';
import { Color4 } from '../types/Color4';
import { facingOf } from './facingOf';

/** The particle clock's units in a second. */
const CLOCK = QQ_TICK_PER_SEC / 1000;

/** One particle. Drawn by itself it has a node with a mesh; in a batch it is numbers alone. */
export class Particle {
  /** On the particle clock, like all rates below. */
  age = 0;
  lifetime = 1;
  /** The next event of the emitter's timeline to look at, and the clock that the timeline runs on. */
  eventIndex = 0;
  eventTimer = 0;
  /** Metres, in the emitter's frame. */
  readonly position = new THREE.Vector3();
  readonly velocity = new THREE.Vector3();
  readonly velocityStep = new THREE.Vector3();
  readonly gravity = new THREE.Vector3();
  readonly size = new THREE.Vector2();
  readonly sizeStep = new THREE.Vector2();
  readonly color = new Color4();
  readonly colorStep = new Color4();
  /** Its whole part is a cell of the sprite sheet. */
  textureIndex = 0;
  textureIndexStep = 0;
  textureColumns = 1;
  textureRows = 1;
  /** Degrees. */
  rotation = 0;
  rotationStep = 0;
  alignType: number = ALIGN_TYPE.BILLBOARD;
  rootObj?: THREE.Object3D;
  mesh?: THREE.Mesh<THREE.BufferGeometry, THREE.ShaderMaterial>;

  constructor() {
    this.reset();
  }

  reset(): void {
    this.age = 0;
    this.lifetime = 1;
    this.eventIndex = 0;
    this.eventTimer = 0;
    this.position.set(0, 0, 0);
    this.velocity.set(0, 0, 0);
    this.velocityStep.set(0, 0, 0);
    this.gravity.set(0, 0, 0);
    this.size.set(10, 10);
    this.sizeStep.set(0, 0);
    setColor(this.color, 1);
    setColor(this.colorStep, 0);
    this.textureIndex = 0;
    this.textureIndexStep = 0;
    this.textureColumns = 1;
    this.textureRows = 1;
    this.rotation = 0;
    this.rotationStep = 0;
  }

  /** `dt` is the frame's time in seconds. Answers false when the particle has died. */
  update(dt: number): boolean {
    if (!this.advance(dt)) return false;
    this.#draw();
    return true;
  }

  /** Moves the numbers on, however they are drawn. */
  advance(dt: number): boolean {
    const d = dt * CLOCK;
    this.age += d;
    this.eventTimer += d;
    if (this.age >= this.lifetime) return false;

    const { position, velocity, color, colorStep, size } = this;
    position.addScaledVector(velocity, d);
    velocity.addScaledVector(this.gravity, d);
    color.r += colorStep.r * d;
    color.g += colorStep.g * d;
    color.b += colorStep.b * d;
    color.a += colorStep.a * d;
    velocity.addScaledVector(this.velocityStep, d);
    size.addScaledVector(this.sizeStep, d);
    this.textureIndex += this.textureIndexStep * d;
    const rotation = this.rotation + this.rotationStep * d;
    this.rotation = rotation >= 0 && rotation < 360 ? rotation : ((rotation % 360) + 360) % 360;
    return true;
  }

  #draw(): void {
    const { rootObj, mesh, size, color, alignType } = this;
    if (!rootObj || !mesh) return;
    rootObj.position.copy(this.position);
    const facing = facingOf(alignType);
    if (facing) copyQuietly(rootObj.quaternion, facing);

    // Without a width or a height its matrix could not be inverted.
    mesh.visible = size.x !== 0 && size.y !== 0;
    mesh.scale.set(mesh.visible ? size.x : 1, mesh.visible ? size.y : 1, 1);
    mesh.rotation.z = THREE.MathUtils.degToRad(this.rotation);

    const { vColor, vAlpha, uvScale, uvOffset } = mesh.material.uniforms;
    vColor.value.r = color.r;
    vColor.value.g = color.g;
    vColor.value.b = color.b;
    vAlpha.value = color.a;
    const { textureColumns: columns, textureRows: rows } = this;
    if (columns > 1 || rows > 1) {
      const cell = Math.trunc(this.textureIndex);
      uvScale.value.set(1 / columns, 1 / rows);
      // The files count on the row being told by the number of rows.
      uvOffset.value.set((cell % columns) / columns, Math.trunc(cell / rows) / rows);
    }
  }
}

function setColor(color: Color4, value: number): void {
  color.r = color.g = color.b = color.a = value;
}
