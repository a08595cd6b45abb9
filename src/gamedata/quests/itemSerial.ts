/** Scripts name an item by one number: 13211 is number 211 of type 13. */
const PER_TYPE = 1000;

export const itemSerial = (itemType: number, itemNo: number): number => itemType * PER_TYPE + itemNo;
export const typeOfSerial = (itemSn: number): number => Math.floor(itemSn / PER_TYPE);
export const numberOfSerial = (itemSn: number): number => itemSn % PER_TYPE;
