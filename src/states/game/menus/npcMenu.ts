/*
 * Turns an NPC into the services it offers and leads the player to them. Each function in the
 * service list looks at the NPC and returns its entries, or an empty array, and the results are
 * joined in list order. No entry gives a system message, a single one runs at once, and several
 * open a menu. An entry that sends a request or asks a question therefore does so without a
 * further click when it stands alone. Talking looks up the path of the conversation in the event
 * table first.
 */
import {
  CLAN_HOUSE_KEEPER_NPC,
  CLAN_WAR_MANAGER_NPC,
  DRAGON_EGG_MASTER_NPC,
  OUTBREAK_NPC,
  PET_SHOP_NPC,
  SILENT_NPCS,
  UNION_SHOP_NPC,
} from '#src/constants/npcTypes';
import { OutbreakConversation } from '#src/events/outbreak/OutbreakConversation';
import { NOTHING_TO_SAY } from '#src/events/talks/NpcConversation';
import { BuffData } from '#src/gamedata/character/BuffData';
import { FateData } from '#src/gamedata/character/FateData';
import { ShopData } from '#src/gamedata/trade/shop/ShopData';
import type { MenuAction } from '#src/gui/dialogs/quests/NpcMenuDialog';
import { askInZone } from '#src/helpers/dispatch/questions';
import { EVENT_TABLE } from '#src/loaders/columns';
import { TELE_GATES } from '#src/maps/gates/TELE_GATES';
import type { NpcObject } from '#src/objects/NpcObject';

type Npc = Pick<NpcObject, 'charIdx' | 'eventIdx' | 'serverObjectIdx' | 'name' | 'position'>;

/** Each gives the entries that an NPC has of one service, in the order of the menu. The server checks every request. */
const SERVICES: readonly ((npc: Npc) => MenuAction[])[] = [
  (npc) => (hasTalk(npc) ? [{ label: 'Talk', action: () => startNpcTalk(npc) }] : []),
  (npc) => {
    // Stock wins over repair: an NPC with both gets one entry, labelled Shop. With neither, the
    // label is false and the entry is left out.
    const label = ShopData.hasStock(npc.charIdx) ? 'Shop' : ShopData.isRepairNpc(npc.charIdx) && 'Repair';
    return label ? [{ label, action: () => ui.safeOpen('The shop', () => ui.shopDialog(npc)) }] : [];
  },
  ({ charIdx }) => (ShopData.isRefineNpc(charIdx) ? [{ label: 'Upgrade', action: () => ui.refinePickerDialog() }] : []),
  ({ charIdx }) =>
    ShopData.isDisassembleNpc(charIdx) ? [{ label: 'Disassemble', action: () => ui.disassemblePickerDialog() }] : [],
  ({ charIdx, serverObjectIdx }) => {
    const fate = FateData.getFateName(charIdx);
    return fate ? [{ label: `Choose ${fate}'s Fate`, action: () => netGame?.chooseFate(serverObjectIdx) }] : [];
  },
  ({ charIdx }) => (BuffData.isBuffNpc(charIdx) ? [{ label: 'Buff Me', action: () => netGame?.buffMe() }] : []),
  ({ charIdx }) =>
    ShopData.isStorageNpc(charIdx)
      ? [{ label: 'Storage', action: () => ui.safeOpen('The storage', ui.storageDialog) }]
      : [],
  ({ charIdx }) =>
    charIdx === CLAN_HOUSE_KEEPER_NPC
      ? [
          { label: 'Clan Chest', action: () => ui.clanStorageDialog() },
          { label: 'Clan Event', action: () => ui.clanEventDialog() },
        ]
      : [],
  ({ charIdx }) => (charIdx === CLAN_WAR_MANAGER_NPC ? [{ label: 'Clan War', action: () => ui.clanWarDialog() }] : []),
  ({ charIdx }) =>
    (TELE_GATES.NPC_TRAVEL[charIdx] ?? []).map(({ gate, label }) => ({
      label,
      // The warp is requested on the answer Travel, not when the entry is chosen. This matters for
      // an NPC with one destination and no other service, whose question opens without a menu.
      action: () =>
        askInZone(`${label}?`, ['Travel', 'Cancel'])
          .on('travel', () => netGame?.warpGate(gate))
          .stayNearServiceNpc(),
    })),
  ({ charIdx }) => (charIdx === PET_SHOP_NPC ? [{ label: 'Pet Shop', action: () => ui.petShopDialog() }] : []),
  ({ charIdx }) =>
    charIdx === UNION_SHOP_NPC && ui.UNION_SHOP_ENABLED ? [{ label: 'Union Shop', action: ui.unionShopDialog }] : [],
  (npc) => (npc.charIdx === DRAGON_EGG_MASTER_NPC ? eggMasterOffers(npc) : []),
  (npc) =>
    npc.charIdx === OUTBREAK_NPC
      ? [{ label: 'The Zombie Outbreak', action: () => OutbreakConversation.begin(npc) }]
      : [],
];

function eggMasterOffers(npc: Npc): MenuAction[] {
  // While the courier is returning, the claim replaces the other three offers. If the NPC has no
  // talk either, it is the single entry, and walking up sends the claim.
  if (EggCourier.isReturning()) return [{ label: 'Claim Union Tokens', action: () => netGame?.courierClaim() }];
  return [
    { label: 'Dragon Egg Delivery', action: () => StateManager.get('game').gameUI?.eggCourier?.openStory() },
    { label: 'Dragon Egg Escort', action: () => ui.dragonEggEscortOffer() },
    { label: 'Vado za rad Izudur PvP', action: () => ui.kingOfTheDragonOffer(npc) },
  ];
}

function hasTalk({ charIdx, eventIdx }: Npc): boolean {
  // Both ends of the range are silent too. An event number of 0 means no talk.
  const isSilent = charIdx >= SILENT_NPCS[0] && charIdx <= SILENT_NPCS[1];
  return Boolean(eventIdx) && !isSilent && charIdx !== UNION_SHOP_NPC && charIdx !== OUTBREAK_NPC;
}

/** The player has walked up to an NPC. A single service needs no menu. */
export function interactNpc(npc: Npc): void {
  const entries: MenuAction[] = [];
  try {
    // A lookup that throws ends the loop, but the entries gathered before it are kept and still
    // offered.
    for (const entriesOf of SERVICES) entries.push(...entriesOf(npc));
  } catch (error) {
    console.error('[npc] A service could not be looked up', error);
  }
  try {
    // Set before an entry may run below, so that a dialog opened at once already finds this NPC.
    // The catch covers such an immediate action, but not one picked from the menu later.
    ui.setServiceNpc(npc);
    if (entries.length === 0) GCM.system('This NPC has nothing to offer right now.');
    else if (entries.length === 1) entries[0].action();
    else ui.npcMenuDialog(npc.name || 'NPC', entries, npc);
  } catch (error) {
    console.error('[npc] The menu could not be opened', error);
    GCM.system('Could not open NPC menu (see console).');
  }
}

export function startNpcTalk(npc: Npc): void {
  // Checked here as well, since callers from outside don't pass through hasTalk().
  if (!npc.eventIdx) return;
  GDM.get('list_event', 'quest_scripts', (events) => {
    const path = events.row(npc.eventIdx)[EVENT_TABLE.CONVERSATION];
    // Row numbers start at 0, so in a table of three rows 2 is the last and 3 gets a warning in
    // the console. A row that exists but has an empty path is answered to the player instead.
    if (npc.eventIdx >= events.rowCount) console.warn(`[npc] The event table has no row ${npc.eventIdx}`);
    else if (path) NpcConversation.begin(npc, path);
    else GCM.system(NOTHING_TO_SAY);
  });
}
