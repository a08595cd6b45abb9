/** Every program that the renderer draws with, put together from the shared prefixes and its own lines. */
import { ATTRS, type AttrName } from './ATTRS';
import { EFFECTS } from './EFFECTS';
import { EGG } from './EGG';
import { DYN, FRAME, RIGID, SKIN, STATIC_OBJ } from './prefixes';
import { refine } from './refine';
import { STOCK } from './STOCK';
import type { ProgramText } from './types';
import { WORLD } from './WORLD';

/** These read a record that is written for each draw; those of the world read a slot that lasts. */
const DYNAMIC = { ...STOCK, ...EFFECTS, refine, ...EGG };

export type ProgramName = keyof typeof WORLD | keyof typeof DYNAMIC;

export interface Program {
  readonly name: ProgramName;
  readonly label: string;
  readonly isWorld: boolean;
  readonly skinned: boolean;
  readonly instanced: boolean;
  /** It reads normals. */
  readonly isLit: boolean;
  readonly attrs: readonly AttrName[];
  readonly textures: readonly string[] | undefined;
  readonly source: string;
}

/** A pass's own clear takes no notice of the scissor box; this triangle over everything does. */
export const CLEAR = /* wgsl */ `
@group(0) @binding(0) var<uniform> clearColor: vec4f;
@vertex fn vs(@builtin(vertex_index) i: u32) -> @builtin(position) vec4f {
  return vec4f(select(-1.0, 3.0, i == 1u), select(-1.0, 3.0, i == 2u), 1.0, 1.0);
}
@fragment fn fs() -> @location(0) vec4f { return clearColor; }`;

/** Draws a texture's level into the next smaller one. */
export const HALVE = /* wgsl */ `
@group(0) @binding(0) var smoothly: sampler;
@group(0) @binding(1) var larger: texture_2d<f32>;
struct Out { @builtin(position) clip: vec4f, @location(0) uv: vec2f }
@vertex fn vs(@builtin(vertex_index) i: u32) -> Out {
  let uv = vec2f(select(0.0, 2.0, i == 1u), select(0.0, 2.0, i == 2u));
  return Out(vec4f(2.0 * uv.x - 1.0, 1.0 - 2.0 * uv.y, 0.0, 1.0), uv);
}
@fragment fn fs(in: Out) -> @location(0) vec4f { return textureSample(larger, smoothly, in.uv); }`;

export const PROGRAMS: readonly Program[] = Object.entries<ProgramText>({ ...WORLD, ...DYNAMIC }).flatMap(
  ([name, text]) => (text.skinnable ? [false, true] : [false]).map((skinned) => assemble(name, text, skinned)),
);

/** Nothing for a skinned variant that doesn't exist. */
export function programFor(name: ProgramName, skinned: boolean): Program | undefined {
  return PROGRAMS.find((program) => program.name === name && program.skinned === skinned);
}

function assemble(name: string, text: ProgramText, skinned: boolean): Program {
  const isWorld = name in WORLD;
  const attrs: readonly AttrName[] = skinned ? [...text.attrs, 'skinIndex', 'skinWeight'] : text.attrs;
  const fields = attrs.map((attr) => `@location(${ATTRS[attr].location}) ${attr}: ${ATTRS[attr].type}`);
  const prefix = isWorld ? STATIC_OBJ : DYN + (skinned ? SKIN : RIGID);
  return {
    name: name as ProgramName,
    label: `${isWorld ? 'world ' : ''}${name}${skinned ? ' skinned' : ''}`,
    isWorld,
    skinned,
    instanced: text.instanced ?? false,
    isLit: attrs.includes('normal'),
    attrs,
    textures: text.textures,
    source: `${FRAME}${prefix}struct Vertex { ${fields.join(', ')} }\n${text.code}`,
  };
}
