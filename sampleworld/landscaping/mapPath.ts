/** Where a zone's map lies, by the zone's folder. */
export const mapPath = (folder: string) => `3DDATA/MAPS/${folder}/MINIMAP.DDS`;
