import * as THREE from 'three';
import { sightUniform } from '#src/render/sight';
import { LitMaterial } from './LitMaterial';

const PLACE = `
  vSight = sight * ( modelMatrix * vec4( transformed, 1.0 ) );`;
const CUT = `
#if defined( OPAQUE ) || defined( USE_ALPHATEST )
  if ( givesWay() ) discard;
#endif`;

/** Like `LitMaterial`, for what stands in a zone without baked light: it gives way to the sight of the player. */
export class StillLitMaterial extends LitMaterial {
  readonly givesWay = true;

  override onBeforeCompile(program: THREE.WebGLProgramParametersWithUniforms): void {
    super.onBeforeCompile(program);
    giveWay(program);
  }
}

/** The same without any light, for flags. */
export class StillBasicMaterial extends THREE.MeshBasicMaterial {
  readonly givesWay = true;

  override onBeforeCompile(program: THREE.WebGLProgramParametersWithUniforms): void {
    giveWay(program);
  }
}

function giveWay(program: THREE.WebGLProgramParametersWithUniforms): void {
  const after = (shader: string, step: string, more: string) => shader.replace(step, step + more);
  program.uniforms.sight = sightUniform;
  program.vertexShader = `uniform mat4 sight;
varying vec4 vSight;
${after(program.vertexShader, '#include <project_vertex>', PLACE)}`;
  program.fragmentShader = `#include <gives_way>
${after(program.fragmentShader, '#include <alphatest_fragment>', CUT)}`;
}
