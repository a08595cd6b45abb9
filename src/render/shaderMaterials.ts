/** The game's own materials: the world's surfaces, the sky and the effects draw with copies of them. */
const MATERIALS = {
  terrain: ['terrain.vert', 'terrain.frag'],
  terrain_lmonly: ['terrain.vert', 'terrain_lmonly.frag'],
  staticobj: ['staticobj.vert', 'staticobj.frag'],
  staticobj_tree: ['staticobj.vert', 'staticobj_tree.frag'],
  staticobj_lmonly: ['staticobj.vert', 'staticobj_lmonly.frag'],
  water: ['water.vert', 'water.frag'],
  skydome: ['skydome.vert', 'skydome.frag'],
  particle: ['particle.vert', 'particle.frag'],
  particlebatch: ['particlebatch.vert', 'particlebatch.frag'],
  partmesh: ['partmesh.vert', 'partmesh.frag'],
} as const;

for (const [name, [vertex, fragment]] of Object.entries(MATERIALS)) {
  // A default reaches the shader only with two or three components, so the one number is said three times.
  const options = name === 'partmesh' ? { defaultAttributeValues: { alpha: [1, 1, 1] } } : undefined;
  ShaderManager.register(name, vertex, fragment, options);
}
