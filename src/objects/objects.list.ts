/** The zone manager, then the object classes, each after its base; none is built yet. */
export {};
