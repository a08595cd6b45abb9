/** The player in the fitting room: newly dressed, on a mount, or driving a cart. */
import { AVTBODYPART } from '#src/constants/avatar';
import { ITEMTYPE, SET_GENDER } from '#src/constants/items';
import { fullSetGender } from '#src/gamedata/bag/items/fullSets';
import { CartData } from '#src/gamedata/pets/CartData';
import { boxContents } from '#src/gamedata/trade/mall/mallRules';
import { type FramingWish, fitFraming } from '#src/helpers/views/framing';
import { CharPawn } from '#src/pawns/avatar/CharPawn';
import { mallPreviewParts, mallTypeName, nameOrNumber, type Offer, type PreviewCart } from './mallEntries';
import { type InfoRow, PREVIEW_PAD, type Subject, type SubjectSize } from './Subject';

/** Side-on, and a little past it. */
const PREVIEW_YAW_MOUNT = 0.55 * Math.PI;
/** So far below the floor the picture of a mount or a cart begins. */
const MOUNT_PREVIEW_FLOOR = 0.2;

/** With the rider aboard: by the creature's row of the NPC table, and by the item number of the frame. */
const MOUNT_PREVIEW_SIZE: Readonly<Record<number, SubjectSize>> = {
  3820: { top: 2.5, radius: 1.25 },
  3821: { top: 3, radius: 1.2 },
  3822: { top: 3, radius: 1.2 },
  3823: { top: 2.8, radius: 2, floor: 0.65 },
  3824: { top: 3.6, radius: 2.65 },
  3825: { top: 2.55, radius: 1.45 },
  3826: { top: 2.55, radius: 1.45 },
  3827: { top: 2.55, radius: 1.45 },
  3880: { top: 2.55, radius: 2.2 },
};
const CART_PREVIEW_SIZE: Readonly<Record<number, SubjectSize>> = {
  1: { top: 1.9, radius: 1.7, floor: 0.6 },
  1393: { top: 2.4, radius: 1.6 },
  1441: { top: 2.6, radius: 2.05 },
};

/** By the item number of what is on the back; beating wings reach further than all else. */
const BACK_PREVIEW_SIZE: Readonly<Record<number, SubjectSize>> = {
  1: { top: 1.8, radius: 0.5 },
  2: { top: 1.9, radius: 0.8 },
  5: { top: 2.1, radius: 1 },
  6: { top: 2.15, radius: 0.7 },
  7: { top: 2.55, radius: 0.5 },
};
const WINGS_PREVIEW_SIZE: SubjectSize = { top: 2.4, radius: 1.5 };

const WEARERS: Readonly<Record<number, string>> = {
  [SET_GENDER.BOTH]: 'male & female',
  [SET_GENDER.MALE]: 'male only',
  [SET_GENDER.FEMALE]: 'female only',
};

export function characterSubject(offer: Offer): Subject {
  const pieces = boxContents(offer);
  const triedOn = mallPreviewParts(offer);
  const back = partOf(AVTBODYPART.Back, triedOn);
  const rows = pieces.map((piece): InfoRow => [nameOrNumber(piece, ''), mallTypeName(piece.itemType)]);
  if (offer.itemType === ITEMTYPE.SET && pieces.length === 0) {
    rows.push(['Worn by', WEARERS[fullSetGender(offer.itemNo)]]);
  }
  return {
    kind: 'character',
    subLine: pieces.length > 0 ? `Set box -- contains ${pieces.length} pieces` : mallTypeName(offer.itemType),
    rows,
    framing: (aspect) => (back ? fittedFraming(BACK_PREVIEW_SIZE[back] ?? WINGS_PREVIEW_SIZE, aspect) : 'character'),
    ...avatar((pawn) => pawn.playIdleMotion(), triedOn),
  };
}

export function mountSubject(npcId: number): Subject {
  const rows: InfoRow[] = [
    ['Travel speed', `${MountData.speedFor(npcId)} spd`],
    ['Required level', `Lv ${MountData.forNpc(npcId)?.level}`],
  ];
  if (MountData.owns(npcId)) rows.push(['You already own this mount', 'owned']);
  return {
    kind: 'mount',
    subLine: `Mount -- ${MountData.name(npcId)}`,
    rows,
    yaw: PREVIEW_YAW_MOUNT,
    framing: (aspect) => fittedFraming(MOUNT_PREVIEW_SIZE[npcId], aspect),
    ...avatar((pawn) => {
      pawn.setMountModel(npcId);
      pawn.setMountedPose(true);
    }),
  };
}

export function cartSubject(offer: Offer, { parts, family }: PreviewCart): Subject {
  const pieces = boxContents(offer);
  const slotName = (itemNo: number) => CartData.SLOT_NAMES[CartData.slotForPart(itemNo)] ?? 'Cart Part';
  return {
    kind: 'cart',
    subLine: `Cart set box -- contains ${pieces.length} parts`,
    rows: pieces.map((piece) => [nameOrNumber(piece, ''), slotName(piece.itemNo)]),
    yaw: PREVIEW_YAW_MOUNT,
    framing: (aspect) => fittedFraming(CART_PREVIEW_SIZE[parts[CartData.SLOT.FRAME]], aspect),
    ...avatar((pawn) => {
      pawn.setCartModel(parts, family);
      pawn.setDrivingPose(true);
    }),
  };
}

function fittedFraming(size: SubjectSize | undefined, aspect: number): FramingWish {
  if (!size) return 'mount';
  const { top, radius, floor = MOUNT_PREVIEW_FLOOR } = size;
  return fitFraming(-floor, top * PREVIEW_PAD, radius * PREVIEW_PAD, { aspect });
}

/** The item number that the double wears there. */
const partOf = (part: number, triedOn: Record<number, number> | null): number =>
  triedOn?.[part] ?? MC!.visParts?.[part]?.itemNo ?? 0;

/** The player's double, in what the player wears but for the parts that are tried on. */
function avatar(
  pose: (pawn: CharPawn) => void,
  triedOn: Record<number, number> | null = null,
): Pick<Subject, 'waitForData' | 'makePawn'> {
  return {
    waitForData: (then) => GDM.get('char_motiontypes', 'char_motions', 'item_data', then),
    makePawn(ready) {
      const { gender } = MC!;
      const pawn = new CharPawn();
      pawn.setGender(gender, () => {
        for (let part = 0; part < AVTBODYPART.Max; part++) {
          pawn.setModelPart(part, partOf(part, triedOn));
        }
        pose(pawn);
        ready();
      });
      return pawn;
    },
  };
}
