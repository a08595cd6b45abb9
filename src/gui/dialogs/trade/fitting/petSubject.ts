import { fitFraming, PET_BACKDROP } from '#src/helpers/views/framing';
import { NPC_DATA } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';
import { type InfoRow, PREVIEW_PAD, type Subject } from './Subject';

const PET_PREVIEW_SIZE = { bottom: -0.12, top: 0.62, radius: 0.85 };
/** Turned away by three quarters, to show what it carries. */
const PREVIEW_YAW_PET_BACK = 0.75 * Math.PI;

/** A piece of the pets' wardrobe: on the player's own pet with all else that it wears, or on a sample pet. */
export function petSubject(itemNo: number): Subject {
  const slot = PetItems.slotFor(itemNo);
  const { owned } = Pet;
  const npcIdx = owned ? Pet.npcIdx : Pet.NPC_FIRST;
  const worn = owned ? Pet.worn : [];
  const rows: InfoRow[] = [
    ['Worn on', `${PetItems.SLOT_NAMES[slot]} slot`],
    ['Shown on', owned ? Pet.name || 'your pet' : 'a sample pet'],
  ];
  if (PetItems.itemForWorn(slot, worn[slot - 1] ?? 0) === itemNo) rows.push(['Your pet is wearing this', 'worn']);
  const { bottom, top, radius } = PET_PREVIEW_SIZE;
  return {
    kind: 'pet',
    subLine: PetItems.typeName(itemNo),
    rows,
    yaw: slot === PetItems.SLOT.BACK ? PREVIEW_YAW_PET_BACK : 0,
    framing: (aspect) =>
      fitFraming(bottom, top * PREVIEW_PAD, radius * PREVIEW_PAD, { aspect, backdrop: PET_BACKDROP }),
    waitForData: (then) => GDM.get('list_npc', 'npc_chars', 'npc_models', then),
    makePawn(ready) {
      const pawn = new NpcPawn();
      pawn.setScale(cellNumbers(GDM.getNow('list_npc').row(npcIdx))[NPC_DATA.SIZE]);
      // Or its shadow would cut through its legs.
      pawn.setGroundOffset(Pet.GROUND_OFFSET);
      pawn.setModel(npcIdx, () => {
        pawn.playIdleMotion();
        ready();
      });
      pawn.setPetCosmetics(PetItems.wornWith(worn, itemNo));
      return pawn;
    },
  };
}
