import * as THREE from 'three';
import { ALIGN_TYPE, COORD_TYPE, EVENT_TYPE } from '../../loaders/effects/ParticleSystemData';
import type { RangeFloat, RangeVector3 } from '../../loaders/effects/ranges';
import { PlacedGroup } from '../../platform/scene/PlacedGroup';
import { copyQuietly } from '../../platform/scene/quietRotation';
import { Particle } from './Particle';
import { ParticleBatch } from './ParticleBatch';
import { getSharedGeometry, ParticleMesh } from './ParticleMesh';
import { planeAxes } from './planeAxes';
import { applyEvent, type TimelineEvent } from './timeline';
import { COUNT, VALUE } from './values';

/** Particles whose numbers are made at once. */
const BLOCK = 16;

const place = new THREE.Vector3();
const turn = new THREE.Quaternion();
const scale = new THREE.Vector3();
const worldAxes = new Float64Array(9);

/** Spawns particles and leads each of them through the emitter's timeline. */
export class ParticleEmitter {
  static readonly _getSharedGeometry = getSharedGeometry;
  static readonly Batch = ParticleBatch;

  /** Parent of the particles. */
  readonly rootObj = new THREE.Object3D();
  /** In order of time. */
  events: TimelineEvent[] = [];
  /** The live ones, oldest first. */
  readonly particles: Particle[] = [];
  /** Dead ones that wait for their next life. */
  readonly particleCache: Particle[] = [];
  /** The part of a particle that is still owed. */
  newParticleCounter = 0;
  totalParticleLives = 0;
  alignType: number = ALIGN_TYPE.BILLBOARD;
  coordType: number = COORD_TYPE.LOCAL;
  /** Particles a second. */
  declare emitRate: RangeFloat;
  /** The box that particles begin in, metres. */
  declare emitRadius: RangeVector3;
  declare gravity: RangeVector3;
  /** On the particle clock. */
  declare lifeTime: RangeFloat;
  /** How often the emitter spends its particles; 0 is without end. */
  loopCount = 0;
  /** Most particles alive at once. */
  particleCount = 0;
  spriteCols = 1;
  spriteRows = 1;
  declare texture: THREE.Texture;
  /** Each particle draws with a copy. */
  declare material: THREE.ShaderMaterial;
  /** Decided by the first update; null when each particle is a mesh of its own. */
  _batch: ParticleBatch | null | undefined;

  readonly #meshes = new PlacedGroup((world) => this.#place(world));
  /** Which way the particles' planes lie. */
  readonly #axes = new Float64Array(9);
  /** Room for the next particles' numbers. */
  #numbers = new Float64Array(0);

  constructor() {
    this.rootObj.add(this.#meshes);
  }

  /** Whether new emitters may draw all their particles as one mesh. */
  static get batching(): boolean {
    return AndroidShell.isNativeApp() && ShaderManager.get('particlebatch') !== undefined;
  }

  /** `dt` is the frame's time in seconds. Answers whether more is to come. */
  update(dt: number): boolean {
    if (this._batch === undefined) {
      this._batch = ParticleEmitter.batching && ParticleBatch.orderFree(this.material) ? new ParticleBatch(this) : null;
    }
    this.#axes.set(planeAxes(this.alignType));
    this.#meshes.matrixWorldNeedsUpdate = true;
    this.#age(dt);

    let births = this.#countBirths(dt);
    let running = true;
    if (this.loopCount > 0) {
      const left = Math.max(0, this.loopCount * this.particleCount - this.totalParticleLives);
      births = Math.min(births, left);
      running = left > 0 || this.particles.length > 0;
    }
    for (let i = 0; i < births; i++) this.createParticle();

    if (this.coordType !== COORD_TYPE.LOCAL) this.#keepHeading();
    this._batch?.draw(this.particles);
    return running;
  }

  createParticle(): Particle {
    const particle = this.particleCache.pop() ?? this.#makeParticle();
    const { values } = particle;
    particle.reset();
    this.totalParticleLives++;
    this.particles.push(particle);

    this.lifeTime.drawInto(values, VALUE.LIFETIME);
    this.emitRadius.drawInto(values, VALUE.X);
    this.gravity.drawInto(values, VALUE.GRAVITY_X);
    this.applyEvents(particle);
    particle.update(0);
    return particle;
  }

  /** Applies what is due in the particle's timeline. */
  applyEvents(particle: Particle): void {
    const { events } = this;
    const { values } = particle;
    let rewound = false;
    while (particle.eventIndex < events.length) {
      const event = events[particle.eventIndex];
      if (event.time > values[VALUE.EVENT_TIMER]) return;
      if (event.type !== EVENT_TYPE.TIMER) {
        particle.eventIndex++;
        applyEvent(particle, event);
        continue;
      }
      // One that leads to itself goes on in the next frame.
      if (rewound) return;
      rewound = true;
      event.range.drawInto(values, VALUE.EVENT_TIMER);
      particle.eventIndex = 0;
      while (events[particle.eventIndex]?.time < values[VALUE.EVENT_TIMER]) particle.eventIndex++;
    }
  }

  deleteAllParticles(): void {
    for (const particle of this.particles) this.#retire(particle);
    this.particles.length = 0;
    this._batch?.clear();
  }

  /** Makes the emitter spend its particles once more. */
  restart(): void {
    this.deleteAllParticles();
    this.newParticleCounter = 0;
    this.totalParticleLives = 0;
  }

  /** Frees what the graphics card holds for the particles. */
  dispose(): void {
    this.deleteAllParticles();
    for (const { mesh } of this.particleCache) mesh?.material.dispose();
    this.particleCache.length = 0;
    this._batch?.dispose();
  }

  #age(dt: number): void {
    const { particles } = this;
    let alive = 0;
    for (let i = 0; i < particles.length; i++) {
      const particle = particles[i];
      if (particle.update(dt)) {
        this.applyEvents(particle);
        particles[alive++] = particle;
      } else {
        this.#retire(particle);
      }
    }
    particles.length = alive;
  }

  #countBirths(dt: number): number {
    const due = this.emitRate.getValueInRange() * dt;
    let births = Math.trunc(due);
    this.newParticleCounter += due - births;
    if (this.newParticleCounter > 1) {
      const whole = Math.trunc(this.newParticleCounter);
      births += whole;
      this.newParticleCounter -= whole;
    }
    return Math.min(births, this.particleCount - this.particles.length);
  }

  #retire(particle: Particle): void {
    particle.hide();
    this.particleCache.push(particle);
  }

  #makeParticle(): Particle {
    // Side by side, since hundreds of effects walk through their particles in every frame.
    if (this.#numbers.length < COUNT) this.#numbers = new Float64Array(BLOCK * COUNT);
    const values = this.#numbers.subarray(0, COUNT);
    this.#numbers = this.#numbers.subarray(COUNT);
    if (this._batch) return new Particle(values, null);
    const mesh = new ParticleMesh(values, this.material, this.texture, this.spriteCols, this.spriteRows);
    this.#meshes.add(mesh);
    return new Particle(values, mesh);
  }

  #place(world: THREE.Matrix4): void {
    if (this._batch) return;
    const { elements } = world;
    const axes = this.#axes;
    for (let axis = 0; axis < 9; axis += 3) {
      for (let i = 0; i < 3; i++) {
        worldAxes[axis + i] =
          elements[i] * axes[axis] + elements[i + 4] * axes[axis + 1] + elements[i + 8] * axes[axis + 2];
      }
    }
    const { particles } = this;
    for (let i = 0; i < particles.length; i++) particles[i].place(worldAxes, elements);
  }

  /** Live particles keep their heading while their parent turns. */
  #keepHeading(): void {
    const { parent } = this.rootObj;
    if (!parent) return;
    parent.matrixWorld.decompose(place, turn, scale);
    copyQuietly(this.rootObj.quaternion, turn.invert());
  }
}

declare global {
  var ParticleEmitter: typeof import('./ParticleEmitter').ParticleEmitter;
}
globalThis.ParticleEmitter = ParticleEmitter;
