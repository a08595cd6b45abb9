/*
 * Drives the pet window and the pet shop through clicks in a real page, with the server replaced
 * by a recorder. Each test pushes state into the shared `Pet` and `PetShop`, clicks, and compares
 * the page's text and the requests noted in `sent`. Time is faked, so waits and countdowns move
 * only when a test advances them. takeSent() empties the record, which means that each check
 * covers just what was sent since the one before.
 */
import '../../testing/windowSystem';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import '#src/helpers/views/PreviewRender';
import type { PetOffer } from '#src/gamedata/pets/PetShop';
import type { Item } from '#src/net/packets/values/packedItem';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';
import { touch } from '../../testing/pointer';
import { setTemplate } from '../../testing/windowSystem';
import { PATIENCE_MS } from './AwaitedAnswer';
import './care/PetDialog';
import pet from './care/pet.html?raw';
import './shop/PetShopDialog';
import petshop from './shop/petshop.html?raw';

const [PINK, BLACK] = [3804, 3805];
const ABILITY = { tier: 1, loot: 31, flags: 0, rangeMult: 1, storage: 2, claimWait: 0 };
const item = { itemType: 12, itemNo: 1, quantity: 1 } as Item;
const slots = (...numbers: number[]) => numbers.map((slotNo) => ({ slotNo, item }));
/**
 * All prices start at 0, so a test names only the ways to pay that it needs. The spread comes last
 * in order to override them.
 */
const offer = (npcIdx: number, price: Partial<PetOffer>) => ({
  ...ABILITY,
  ruze: 0,
  rp: 0,
  diamonds: 0,
  npcIdx,
  ...price,
});

let sent: string[];
const takeSent = () => sent.splice(0);
const find = (selector: string) => ui._element.querySelector<HTMLElement>(selector)!;
const textOf = (selector: string) => find(selector).textContent;
const isOff = (selector: string) => find(selector).classList.contains('disabled');
const click = (...selectors: string[]) => {
  for (const selector of selectors) find(selector).click();
};

/**
 * Taps the element and gives the text of the last tooltip asked for, or undefined if there was
 * none. The real tooltip is never shown.
 */
function toldToFinger(selector: string): string | null | undefined {
  const show = vi.spyOn(tooltipManager, 'showTooltip').mockImplementation(() => {});
  for (const type of ['touchstart', 'touchend']) touch(find(selector), type, [0, 0]);
  return show.mock.lastCall?.[0]?.textContent;
}

beforeAll(() => {
  setTemplate('pet', pet);
  setTemplate('petshop', petshop);
  document.body.append(ui._element);
});
beforeEach(() => {
  // The clock is faked before any window opens, so that timers started by the windows obey
  // advanceTimersByTime().
  vi.useFakeTimers();
  sent = [];
  const note = (...request: unknown[]) => sent.push(request.join(' '));
  vi.stubGlobal('netGame', new Proxy({}, { get: (_, name) => note.bind(null, name) }));
  vi.spyOn(iconManager, 'getItemIcon').mockImplementation(() => document.createElement('div'));
  // Both models are global and would carry one test's pets into the next.
  Pet.reset();
  PetShop.reset();
});
afterEach(() => {
  // Iterates over a copy, as closing a dialog takes it out of the list.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function openPetWindow(state: Parameters<typeof Pet.updateState>[0] = {}): void {
  ui.petDialog();
  Pet.updateState({ owned: true, npcIdx: PINK, colour: 1, ...state });
  // Checks the two requests that opening sends and removes them from the record, so that a test
  // sees only its own.
  expect(takeSent()).toEqual(['petRequestState', 'petBag']);
}

test('a request that is never answered frees its button, and asks for the state', () => {
  openPetWindow();
  Pet.updatePouch({ lootCan: 31, storage: 2, slots: slots(0) });
  // Each button is pressed twice but sends once. Summon and Claim wait separately, so neither
  // blocks the other.
  click('.summon', '.summon', '.claim', '.claim');
  expect([takeSent(), isOff('.summon'), isOff('.claim')]).toEqual([['petToggle', 'petBagTakeAll'], true, true]);
  // Both waits run out together, and each asks again for its own part: the state and the pouch.
  vi.advanceTimersByTime(PATIENCE_MS);
  expect([takeSent(), isOff('.summon'), isOff('.claim')]).toEqual([['petRequestState', 'petBag'], false, false]);
});

test('a trip counts down, refuses its pet, and is asked about once', () => {
  const roster = [PINK, BLACK].map((npcIdx) => ({ ...ABILITY, npcIdx, name: '', level: 1, familiarity: 0 }));
  // The name holds markup on purpose: it must appear as plain text.
  const state = { owned: true, name: '<b>x', roster, exploreNpc: BLACK, tripRemain: 65 };
  openPetWindow(state);
  expect(toldToFinger('.away')).toContain('Lv 1  ·  exploring');
  click('.away');
  // The same state arrives again, and the refusal must still stand in the hint line after it.
  Pet.updateState(state);
  expect(['.pet-name', '.away', '.hint-line'].map(textOf)).toEqual(['<b>x', '1:05', 'That one is away exploring.']);
  // 90 seconds run past the 65 of the trip. The remaining 25 must not lead to a second request.
  vi.advanceTimersByTime(90_000);
  expect([textOf('.away'), takeSent()]).toEqual(['Black', ['petRequestState']]);
});

test('tricks need a pet that is out, their hearts, and a pause between them', () => {
  openPetWindow();
  const [sit, flip] = ['[aria-label="Sit"]', '[aria-label="Back Flip"]'];
  expect(toldToFinger(flip)).toBe('Back Flip -- unlocks at 2 hearts');
  expect(textOf('.hint-line')).toBe('6 more unlock as your pet grows fond of you');
  click(sit);
  expect(textOf('.hint-line')).toBe('Summon your pet first.');
  // An object of any kind is enough for the pet to count as out.
  vi.spyOn(Pet, 'getObject').mockReturnValue({} as never);
  // Of three clicks only one is sent: the flip is still locked, and the second sit falls within
  // the pause.
  click(flip, sit, sit);
  expect(takeSent()).toEqual(['petEmote 2']);
});

test('during a wait only held items are taken', () => {
  openPetWindow();
  const waiting = { lootCan: 31, storage: 2, claimWait: 3600, claimRemain: 1200 };
  // nth-child counts from 1 and the slots begin at the second child, so slot 0 is child 2 and slot
  // 1 is child 3.
  const [first, second] = [1, 2].map((n) => `.pouch-slots .slot:nth-child(${n + 1})`);
  Pet.updatePouch({ ...waiting, slots: slots(0, 1) });
  click(first);
  expect(['[data-tab=pouch]', '.claim', '.hint-line'].map(textOf)).toEqual([
    'Pouch · FULL',
    'Claim in 20:00',
    'Use Claim -- it takes everything that fits.',
  ]);
  // 601 is one second above the limit for "soon": the label reads "11m" unmarked, then "10m" and
  // marked a second later.
  Pet.updatePouchSlot({ slotNo: 1, item, holdRemain: 601 });
  const label = () => [find(second).dataset.hold, find(second).matches('.soon')];
  expect([textOf('.claim'), ...label()]).toEqual(['Claim held', '11m', false]);
  vi.advanceTimersByTime(1000);
  expect(label()).toEqual(['10m', true]);
  click(second);
  expect(takeSent()).toEqual(['petPouchTake 1']);
});

test('the shop keeps its selection, pays as chosen, and destroys the pawns that it showed', () => {
  // Answers the request for the NPC table at once with empty rows, so the stage makes its pawn
  // without loading any tables. Other requests get no answer.
  vi.spyOn(GDM, 'get').mockImplementation(((...args: unknown[]) => {
    if (args[0] === 'list_npc') (args.at(-1) as (table: object) => void)({ row: () => [] });
  }) as never);
  const destroyed = vi.spyOn(NpcPawn.prototype, 'destroy');
  const shop = ui.petShopDialog();
  const pets = [offer(PINK, { ruze: 200_000 }), offer(BLACK, { rp: 1500, diamonds: 500 })];
  PetShop.update({ pets, diamonds: 500 });
  expect(textOf('.choice.selected')).toBe('Pink200k');
  click('.choice:last-child');
  // The order is reversed to show that the selection follows the pet and not its place. With no RP
  // but 500 diamonds, only the second way to pay is open.
  PetShop.update({ pets: pets.toReversed(), diamonds: 500 });
  expect([textOf('.buy'), isOff('.buy'), isOff('.pay-diamonds')]).toEqual(['Pay 1,500 RP', true, false]);
  // The first click is refused for lack of RP, the second is sent, and the third meets the wait.
  click('.buy', '.pay-diamonds', '.pay-diamonds');
  expect(takeSent()).toEqual(['petShopOpen', 'petShopBuyPet 3805 2']);
  // Ownership comes from the pet list here, while the catalogue still offers the pet.
  Pet.updateState({ roster: [{ npcIdx: BLACK }] as never });
  expect([textOf('.choice.selected'), isOff('.pay-diamonds')]).toEqual(['BlackOwned', true]);
  shop.close();
  // One pawn goes when the second pet replaces it, the other when the window closes.
  expect(destroyed).toHaveBeenCalledTimes(2);
});
