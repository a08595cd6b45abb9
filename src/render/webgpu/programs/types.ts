import type { AttrName } from './ATTRS';

/** A program's own lines, with the entry points `vs` and `fs`, and what they read. */
export interface ProgramText {
  /** The fields of its `Vertex`, in the order of their buffers. */
  readonly attrs: readonly AttrName[];
  /** The uniforms whose textures fill its slots. Without any, the first slot holds the material's map. */
  readonly textures?: readonly string[];
  readonly code: string;
  /** It has a variant for skinned meshes. */
  readonly skinnable?: boolean;
  /** Each vertex of the geometry is drawn as six. */
  readonly instanced?: boolean;
}
