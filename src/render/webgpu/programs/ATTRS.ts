/**
 * The vertex attributes of all programs, so that one geometry's buffers serve each of them. The fallback feeds a program
 * whose geometry lacks the attribute.
 */
export const ATTRS = {
  position: { location: 0, type: 'vec3f', fallback: [0, 0, 0] },
  normal: { location: 1, type: 'vec3f', fallback: [0, 0, 1] },
  uv: { location: 2, type: 'vec2f', fallback: [0, 0] },
  uv2: { location: 3, type: 'vec2f', fallback: [0, 0] },
  uv3: { location: 4, type: 'vec2f', fallback: [0, 0] },
  // Colours of three numbers arrive with an alpha of 1.
  color: { location: 5, type: 'vec4f', fallback: [1, 1, 1] },
  skinIndex: { location: 6, type: 'vec4f', fallback: [0, 0, 0, 0] },
  skinWeight: { location: 7, type: 'vec4f', fallback: [0, 0, 0, 0] },
  alpha: { location: 8, type: 'f32', fallback: [1] },
  pcolor: { location: 9, type: 'vec4f', fallback: [1, 1, 1, 1] },
} as const;

export type AttrName = keyof typeof ATTRS;
