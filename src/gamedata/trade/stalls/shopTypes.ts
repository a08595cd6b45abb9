/** A stall that sells for diamonds. Every other type is the number of a stall's look. */
export const SHOP_TYPE_DIAMOND = 0x80;

export const isDiamondShopType = (shopType: number): boolean => shopType === SHOP_TYPE_DIAMOND;
