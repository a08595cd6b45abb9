import type { GameData } from '../../datamanagers/registerDataKeys';

/** For rules whose tables are loaded only once somebody asks for them. */
export const requireTables = (...keys: (keyof GameData)[]) => ({
  REQUIRED_DATA: keys as readonly (keyof GameData)[],

  isDataLoaded: (): boolean => keys.every((key) => GDM.getIfLoaded(key)),

  /** A table that never comes leaves `done` uncalled. */
  ensureData(onProgress?: ((loaded: number, total: number) => void) | null, done?: (() => void) | null): void {
    let loaded = 0;
    onProgress?.(loaded, keys.length);
    for (const key of keys) {
      GDM.get(key, () => {
        loaded++;
        onProgress?.(loaded, keys.length);
        if (loaded === keys.length) done?.();
      });
    }
  },
});
