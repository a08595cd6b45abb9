import type { BufferGeometry, Mesh, ShaderMaterial } from 'three';
import type { GeometryAnimator } from '../animators/GeometryAnimator';
import { EffectPart } from './EffectPart';

/** A mesh, which motions may carry along and reshape. Without the latter it stays until its effect is stopped. */
export class MeshPart extends EffectPart {
  name = '';
  declare material: ShaderMaterial;
  /** None until its file has come. */
  mesh: Mesh<BufferGeometry, ShaderMaterial> | null = null;
  /** The motion of the mesh's vertices. */
  meshAnimation: GeometryAnimator | null = null;

  protected get filled(): boolean {
    return this.mesh !== null;
  }

  override stop(): void {
    super.stop();
    this.meshAnimation?.stop();
  }

  dispose(): void {
    this.mesh?.geometry.dispose();
    this.material.dispose();
  }

  protected start(): void {
    const { animation, meshAnimation } = this;
    this.begin(animation, () => animation?.stop());
    this.begin(meshAnimation, () => {
      meshAnimation?.stop();
      this.pause();
    });
  }

  /** Its motions advance by themselves. */
  protected run(): void {}
}
