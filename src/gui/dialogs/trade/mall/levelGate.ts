import { MALL_MIN_LEVEL } from '#src/gamedata/trade/mall/mallRules';

declare global {
  interface UI {
    /** 0 opens the mall to everybody. The server has a gate of its own: this one only spares the player its refusal. */
    ITEM_MALL_MIN_LEVEL: number;
    /** Whoever asks the mall for something that the player didn't, asks this first. */
    itemMallLevelOk(): boolean;
    /** Says at which level the mall opens, and closes it. */
    refuseItemMall(minLevel: number): void;
  }
}

ui.ITEM_MALL_MIN_LEVEL = MALL_MIN_LEVEL;

ui.itemMallLevelOk = () => !MC?.level || MC.itemTracker.isGm() || MC.level >= ui.ITEM_MALL_MIN_LEVEL;

ui.refuseItemMall = (minLevel) => {
  GCM.system(`The Item Mall opens at level ${minLevel}.`);
  ui.findDialog(ui.ItemMallDialog)?.close();
};
