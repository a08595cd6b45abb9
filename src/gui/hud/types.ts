/*
 * Names the windows the HUD may hold and gives each its class; with type-only imports and no
 * values, nothing here runs or loads a dialog. `HudWindows` is the one list to edit: `HudName`
 * takes its keys, and `HudFields` maps the same keys to values that may be missing or null. The
 * layout code is handed a `HudFields`, so it reaches each window through optional chaining or a
 * check first.
 */
import type { DuelDialog } from '../dialogs/arena/DuelDialog';
import type { LastManStandingDialog } from '../dialogs/arena/LastManStandingDialog';
import type { TrainingDummyHudDialog } from '../dialogs/arena/TrainingDummyHudDialog';
import type { KingOfTheDragonDialog } from '../dialogs/arena/throne/KingOfTheDragonDialog';
import type { InventoryDialog } from '../dialogs/bag/InventoryDialog';
import type { CharacterDialog } from '../dialogs/character/CharacterDialog';
import type { ChatBox } from '../dialogs/chat/ChatBox';
import type { EmotesDialog } from '../dialogs/chat/EmotesDialog';
import type { ClanDialog } from '../dialogs/company/clan/ClanDialog';
import type { FriendsDialog } from '../dialogs/company/FriendsDialog';
import type { PartyDialog } from '../dialogs/company/party/PartyDialog';
import type { EggCourierDialog } from '../dialogs/escorts/courier/EggCourierDialog';
import type { DragonEggDialog } from '../dialogs/escorts/DragonEggDialog';
import type { RedLightDialog } from '../dialogs/fair/redLight/RedLightDialog';
import type { TugOfWarDialog } from '../dialogs/fair/tugOfWar/TugOfWarDialog';
import type { MonsterListDialog } from '../dialogs/guide/lists/MonsterListDialog';
import type { MiniMapDialog } from '../dialogs/guide/MiniMapDialog';
import type { NewsDialog } from '../dialogs/guide/news/NewsDialog';
import type { CombatBarDialog } from '../dialogs/hud/controls/CombatBarDialog';
import type { JoystickDialog } from '../dialogs/hud/controls/JoystickDialog';
import type { MenuDialog } from '../dialogs/hud/menu/MenuDialog';
import type { OptionsDialog } from '../dialogs/hud/options/OptionsDialog';
import type { BuffBarDialog } from '../dialogs/hud/readouts/BuffBarDialog';
import type { CharacterStatusDialog } from '../dialogs/hud/readouts/CharacterStatusDialog';
import type { CurrencyBarDialog } from '../dialogs/hud/readouts/CurrencyBarDialog';
import type { ExpBarDialog } from '../dialogs/hud/readouts/ExpBarDialog';
import type { GearWarningDialog } from '../dialogs/hud/readouts/GearWarningDialog';
import type { LowHealthWarning } from '../dialogs/hud/readouts/LowHealthWarning';
import type { QuestListDialog } from '../dialogs/quests/QuestListDialog';
import type { QuestTrackerDialog } from '../dialogs/quests/tracker/QuestTrackerDialog';
import type { EventsDialog } from '../dialogs/seasons/daily/EventsDialog';
import type { BossHuntDialog } from '../dialogs/seasons/hunt/BossHuntDialog';
import type { SkillsDialog } from '../dialogs/skills/book/SkillsDialog';
import type { QuickBarDialog } from '../dialogs/skills/QuickBarDialog';
import type { RadialBarDialog } from '../dialogs/skills/RadialBarDialog';
import type { Dialog } from '../widgets/Dialog';

/** A window that finds its own place when the layout asks it to. */
type Docking = Dialog & { reposition(): void };

/** The windows that the HUD holds for a whole stay in the world. Of those not built yet: what it will ask of them. */
export interface HudWindows {
  /**
   * The top-right layout places its `side` and `rail` separately, then calls `fitPanel`. Overlap
   * checks take its `blocks` instead of `_element`, whose frame would claim free room.
   */
  menu: MenuDialog;
  chatBox: ChatBox;
  charStatus: CharacterStatusDialog;
  /**
   * The frame-rate meter keeps clear of it; when it is absent or hidden, its box drops out of
   * those to avoid.
   */
  currencyBar: CurrencyBarDialog;
  expBar: ExpBarDialog;
  bossHunt: BossHuntDialog;
  lastManStanding: LastManStandingDialog;
  tugOfWar: TugOfWarDialog;
  redLight: RedLightDialog;
  dragonEgg: DragonEggDialog;
  eggCourier: EggCourierDialog;
  kingOfTheDragon: KingOfTheDragonDialog;
  /**
   * As a plain `Dialog` it offers holders only what every dialog has; using more takes a narrower
   * type here.
   */
  clanEventHud: Dialog;
  trainingDummy: TrainingDummyHudDialog;
  seasonEvent: Dialog;
  duel: DuelDialog;
  character: CharacterDialog;
  inventory: InventoryDialog;
  questList: QuestListDialog;
  questTracker: QuestTrackerDialog;
  quickbar: QuickBarDialog;
  radialBar: RadialBarDialog;
  combatBar: CombatBarDialog;
  joystick: JoystickDialog;
  party: PartyDialog;
  skillList: SkillsDialog;
  clan: ClanDialog;
  friends: FriendsDialog;
  buffBar: BuffBarDialog;
  /**
   * While it shows, the menu's side column carries the class `beside-map`. The gear warning
   * anchors to it when the rail isn't shown.
   */
  miniMap: MiniMapDialog;
  emotes: EmotesDialog;
  options: OptionsDialog;
  events: EventsDialog;
  news: NewsDialog;
  monsterList: MonsterListDialog;
  materialList: Dialog;
  /**
   * Laid out after the menu, because it docks by the menu's rail. Each pass first clears `compact`
   * and `no-room`, so that it is measured unfolded again.
   */
  gearWarning: GearWarningDialog;
  lowHealth: LowHealthWarning;
}

/**
 * A union of literal names, so a misspelt window name fails to compile.
 */
export type HudName = keyof HudWindows;

/** A window that failed to build is absent: whoever wants one asks first. */
export type HudFields = { [Name in HudName]?: HudWindows[Name] | null };
