import type { ZoneObject } from '../../objects/ZoneObject';
import type { StickVector } from '../../types/StickVector';
import type { ChatBox } from '../dialogs/chat/ChatBox';
import type { EmotesDialog } from '../dialogs/chat/EmotesDialog';
import type { MiniMapDialog } from '../dialogs/guide/MiniMapDialog';
import type { MenuDialog } from '../dialogs/hud/MenuDialog';
import type { OptionsDialog } from '../dialogs/hud/OptionsDialog';
import type { Dialog } from '../widgets/Dialog';

/** A window that finds its own place when the layout asks it to. */
type Docking = Dialog & { reposition(): void };
type Folding = Dialog & { toggleCollapse(): void };

/** The windows that the HUD holds for a whole stay in the world. Of those not built yet: what it will ask of them. */
export interface HudWindows {
  menu: MenuDialog;
  chatBox: ChatBox;
  charStatus: Dialog;
  currencyBar: Dialog & { recenter(): void };
  expBar: Dialog;
  bossHunt: Docking;
  lastManStanding: Docking;
  tugOfWar: Docking;
  redLight: Dialog;
  dragonEgg: Dialog;
  eggCourier: Dialog;
  kingOfTheDragon: Docking;
  clanEventHud: Dialog;
  trainingDummy: Dialog;
  seasonEvent: Dialog;
  duel: Docking;
  character: Dialog;
  inventory: Dialog;
  questList: Dialog;
  questTracker: Docking & Folding;
  quickbar: Dialog & {
    useSlot(index: number): void;
    toggleBar(): void;
    refit(): void;
    laneSplit(): { chatWidth: number } | null;
  };
  radialBar: Dialog & { showAt(x: number, y: number): void; wasJustDismissed(): boolean };
  /** Tells the game's state of `attack`, `cycle-target` and `auto-attack`. */
  combatBar: Docking & {
    setCameraPad(visible: boolean): void;
    cameraVector(): StickVector | null;
    setTarget(target: ZoneObject | null): void;
    setSitting(isSitting: boolean): void;
  };
  /** Its `reposition` tells whether there is room for it. */
  joystick: Dialog & { reposition(): boolean; isActive(): boolean; vector(): StickVector | null };
  party: Docking & Folding & { isQuestDocked(): boolean };
  skillList: Dialog;
  clan: Dialog;
  friends: Dialog;
  buffBar: Docking;
  miniMap: MiniMapDialog;
  emotes: EmotesDialog;
  options: OptionsDialog;
  events: Dialog;
  news: Dialog;
  monsterList: Dialog;
  materialList: Dialog;
  gearWarning: Dialog;
  lowHealth: Dialog;
}

export type HudName = keyof HudWindows;

/** A window that failed to build is absent: whoever wants one asks first. */
export type HudFields = { [Name in HudName]?: HudWindows[Name] | null };
