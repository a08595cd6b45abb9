import type { Piece } from '../../shapes/ModelMaker';
import type { LitShape } from './LitShape';
import type { StillSurface } from './StillSurface';

/** A model whose parts can hold baked light. */
export type LitModel = readonly (Omit<Piece, 'shape'> & { shape: LitShape | StillSurface })[];
