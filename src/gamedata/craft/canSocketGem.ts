import { isEquipment } from '../../constants/items';

/** Every kind of equipment can be drilled, and then hold a gem. */
export const canSocketGem = (itemType: number): boolean => isEquipment(itemType);
