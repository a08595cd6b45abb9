import type { Piece } from '../../shapes/ModelMaker';
import { LitShape } from './LitShape';
import type { StillSurface } from './StillSurface';

/** The material of what gives light. */
export const SHINING = { glowType: 1 } as const;

/** A model whose parts can hold baked light. */
export type LitModel = readonly (Omit<Piece, 'shape'> & { shape: LitShape | StillSurface })[];

/** The model with its lights as parts of their own, which no night makes darker. */
export function withLights(model: LitModel): LitModel {
  const lights = model.flatMap(({ shape, ...piece }) => {
    if (!(shape instanceof LitShape) || !shape.lights) return [];
    return [{ ...piece, name: `${piece.name}_LIGHTS`, shape: shape.lights, material: SHINING }];
  });
  return [...model, ...lights];
}
