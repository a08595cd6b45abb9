import type { CarriedItems } from '#src/gamedata/bag/CarriedItems';
import type { SocketWork } from '#src/gamedata/craft/tools';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';

/** Given what a sender gave back: none goes out while the one before is unanswered, and the player must know. */
export function wasSent(sent: boolean | undefined): boolean {
  if (sent === false) GCM.system('Your last piece of work is not finished yet -- try again in a moment.');
  return sent === true;
}

export function sendSocketWork(bag: CarriedItems, work: SocketWork, tool: PlacedItem, piece: PlacedItem): boolean {
  const [toolSlot, pieceSlot] = [bag.indexOf(tool), bag.indexOf(piece)];
  if (work === 'gem') return wasSent(netGame?.modifyItemGem(pieceSlot, toolSlot));
  if (work === 'drill') return wasSent(netGame?.modifyItemDrill(toolSlot, pieceSlot));
  if (work === 'degem') return wasSent(netGame?.modifyItemDegem(toolSlot, pieceSlot));
  return wasSent(netGame?.modifyItemDegemPerfect(toolSlot, pieceSlot));
}
