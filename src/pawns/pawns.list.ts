/** The pawns, then what avatars wear; none is built yet. */
export {};
