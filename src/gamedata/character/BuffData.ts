/** Who blesses the player on request. The server has the same list, and this one only decides the menus. */
export const BuffData = {
  BUFF_NPCS: [1030] as readonly number[],
  isBuffNpc: (npcNo: number): boolean => BuffData.BUFF_NPCS.includes(npcNo),
};

declare global {
  var BuffData: typeof import('./BuffData').BuffData;
}
globalThis.BuffData = BuffData;
