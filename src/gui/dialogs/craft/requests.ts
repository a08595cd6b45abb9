/*
 * Turns a chosen kind of socket work into its server request, naming tool and piece by their
 * positions in the bag, and reports through wasSent whether it went out.
 */
import type { CarriedItems } from '#src/gamedata/bag/CarriedItems';
import type { SocketWork } from '#src/gamedata/craft/tools';
import { wasSent } from '#src/gamedata/craft/wasSent';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';

export function sendSocketWork(bag: CarriedItems, work: SocketWork, tool: PlacedItem, piece: PlacedItem): boolean {
  const [toolSlot, pieceSlot] = [bag.indexOf(tool), bag.indexOf(piece)];
  // The piece goes first here and the tool second; the three other requests take them the other
  // way round.
  if (work === 'gem') return wasSent(netGame?.modifyItemGem(pieceSlot, toolSlot));
  if (work === 'drill') return wasSent(netGame?.modifyItemDrill(toolSlot, pieceSlot));
  if (work === 'degem') return wasSent(netGame?.modifyItemDegem(toolSlot, pieceSlot));
  return wasSent(netGame?.modifyItemDegemPerfect(toolSlot, pieceSlot));
}
