/** The script engine, then conversations; none is built yet. */
export {};
