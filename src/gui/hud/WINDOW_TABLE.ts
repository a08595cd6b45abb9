import type { MyCharacter } from '../../objects/MyCharacter';
import type { HudName, HudWindows } from './types';

/** What each kind of window does at the start and at the back press, and whether the gear warning keeps clear of it. */
export const KINDS = {
  /** Always there, unless it hides itself. */
  fixture: { hiddenAtStart: false, backAction: 'none', takesRoom: true },
  /** Comes and goes by its own rule, and may lie over others. */
  overlay: { hiddenAtStart: false, backAction: 'none', takesRoom: false },
  /** Hides itself, and goes at the back press. */
  popUp: { hiddenAtStart: false, backAction: 'hide', takesRoom: false },
  /** The player opens and hides it. */
  sheet: { hiddenAtStart: true, backAction: 'hide', takesRoom: false },
} as const;

type Row<Name extends HudName> = [
  kind: keyof typeof KINDS,
  /** Begins a sentence that tells the player of it. */
  label: string,
  make: (character: MyCharacter) => HudWindows[Name],
];

/** The HUD's windows, in the order in which they are built, wired and closed. */
export const WINDOW_TABLE: { [Name in HudName]: Row<Name> } = {
  menu: ['fixture', 'The menu', () => ui.menuDialog()],
  chatBox: ['fixture', 'The chat box', () => ui.chatBox()],
  charStatus: ['fixture', 'The status card', (player) => ui.characterStatusDialog(player)],
  currencyBar: ['fixture', 'The currency strip', (player) => ui.currencyBarDialog(player)],
  expBar: ['fixture', 'The experience bar', (player) => ui.expBarDialog(player)],
  bossHunt: ['fixture', 'The Boss Hunt window', () => ui.bossHuntDialog()],
  lastManStanding: ['overlay', 'The Last Man Standing window', () => ui.lastManStandingDialog()],
  tugOfWar: ['overlay', 'The Tug-of-War window', () => ui.tugOfWarDialog()],
  redLight: ['overlay', 'The Red Light window', () => ui.redLightDialog()],
  dragonEgg: ['overlay', 'The Dragon Egg window', () => ui.dragonEggDialog()],
  eggCourier: ['overlay', 'The Egg Courier window', () => ui.eggCourierDialog()],
  kingOfTheDragon: ['overlay', 'The Vado za rad Izudur window', () => ui.kingOfTheDragonDialog()],
  clanEventHud: ['overlay', 'The clan event window', () => ui.clanEventHudDialog()],
  trainingDummy: ['overlay', 'The training meter', () => ui.trainingDummyHudDialog()],
  seasonEvent: ['sheet', 'The season event window', () => ui.seasonEventDialog()],
  duel: ['overlay', 'The duel window', () => ui.duelDialog()],
  character: ['sheet', 'The character window', (character) => ui.characterDialog(character)],
  inventory: ['sheet', 'The inventory', ({ inventory }) => ui.inventoryDialog(inventory)],
  questList: ['sheet', 'The quest list', ({ quests }) => ui.questListDialog(quests)],
  questTracker: ['fixture', 'The quest tracker', ({ quests }) => ui.questTrackerDialog(quests)],
  quickbar: ['fixture', 'The quick bar', ({ hotIcons }) => ui.quickBarDialog(hotIcons)],
  radialBar: ['popUp', 'The radial menu', ({ hotIcons }) => ui.radialBarDialog(hotIcons)],
  combatBar: ['fixture', 'The combat cluster', ({ hotIcons }) => ui.combatBarDialog(hotIcons)],
  joystick: ['fixture', 'The thumbstick', () => ui.joystickDialog()],
  party: ['fixture', 'The party panel', ({ party }) => ui.partyDialog(party)],
  skillList: ['sheet', 'The skill book', (character) => ui.skillsDialog(character)],
  clan: ['sheet', 'The clan window', ({ clan }) => ui.clanDialog(clan)],
  friends: ['sheet', 'The friends window', ({ friends }) => ui.friendsDialog(friends)],
  buffBar: ['fixture', 'The buff bar', (player) => ui.buffBarDialog(player)],
  miniMap: ['fixture', 'The map', () => ui.miniMapDialog()],
  emotes: ['sheet', 'The emotes window', () => ui.emotesDialog()],
  options: ['sheet', 'The options window', () => ui.optionsDialog()],
  events: ['sheet', 'The events window', () => ui.eventsDialog()],
  news: ['sheet', 'The news window', () => ui.newsDialog()],
  monsterList: ['sheet', 'The monster list', () => ui.monsterListDialog()],
  materialList: ['sheet', 'The material list', () => ui.materialListDialog()],
  gearWarning: ['fixture', 'The gear warning', ({ inventory }) => ui.gearWarningDialog(inventory)],
  lowHealth: ['overlay', 'The low-health warning', (player) => ui.lowHealthWarning(player)],
};
