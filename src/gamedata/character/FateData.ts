/** The two opposed fates, by the type of the NPC who grants each. */
export const FateData = {
  FATE_NPCS: { 1078: 'Daro', 1079: 'Reviru' } as Readonly<Record<number, string>>,
  getFateName: (npcNo: number): string | null => FateData.FATE_NPCS[npcNo] ?? null,
};

declare global {
  var FateData: typeof import('./FateData').FateData;
}
globalThis.FateData = FateData;
