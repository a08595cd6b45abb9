import type * as THREE from 'three';

/** One uniform object that many materials hold, so that a single write changes them all. */
export interface SharedUniform<T> extends THREE.IUniform<T> {
  readonly shared: true;
}

export function sharedUniform<T>(value: T): SharedUniform<T> {
  return { value, shared: true };
}

/**
 * A copy of a material with uniforms of its own, except for textures and shared uniforms: the library's `clone` would
 * copy those too, and the copies would neither be uploaded nor follow the time of day.
 */
export function copyMaterial<M extends THREE.ShaderMaterial>(source: M): M {
  const copy = source.clone();
  for (const [name, uniform] of Object.entries(source.uniforms)) {
    if ((uniform as Partial<SharedUniform<unknown>>).shared) copy.uniforms[name] = uniform;
    else if (uniform.value?.isTexture) copy.uniforms[name].value = uniform.value;
  }
  return copy;
}
