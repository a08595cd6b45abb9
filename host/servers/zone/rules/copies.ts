/**
 * Each clan has the house's map for its own, and each match or escort the arena's. Inside the server such a copy is a zone
 * like any other, with a number of its own; clients and tables know only the map's. All copies have the same villagers.
 */
const MAPS = 1000;

export const copyOf = (mapNo: number, copyNo: number): number => mapNo + MAPS * copyNo;
export const mapOf = (zoneNo: number): number => zoneNo % MAPS;
