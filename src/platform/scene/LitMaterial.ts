import * as THREE from 'three';

/** What is lit shows this while its texture hasn't come; the library would show its own, of one empty texel. */
const PLAIN = `
#if defined( USE_MAP ) && defined( OPAQUE )
  if ( sampledDiffuseColor == vec4( 0.0 ) && textureSize( map, 0 ).x == 1 ) diffuseColor = vec4( diffuse * 0.5, opacity );
#endif`;

/** The scene library's plainest lit material, drawn in one pass from both sides if need be. */
export class LitMaterial extends THREE.MeshLambertMaterial {
  override forceSinglePass = true;

  override onBeforeCompile(program: THREE.WebGLProgramParametersWithUniforms): void {
    const texture = '#include <map_fragment>';
    program.fragmentShader = program.fragmentShader.replace(texture, texture + PLAIN);
  }
}
