/*
 * Runs the party panel in a real DOM with a sample party and checks what survives a change. While
 * the member count stays the same, the panel reuses its cards, so the selection and status icons
 * last through a health update. A different count deals new cards and clears the selection.
 */
import { expect, test, vi } from 'vitest';
import { Member } from '#src/gamedata/company/PartyData';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { samplePlayer } from '#src/gui/testing/samplePlayer';
import { setTemplate } from '#src/gui/testing/windowSystem';
import '#src/helpers/icons/iconManager';
import './PartyDialog';
import markup from './party.html?raw';

const POISON_BIT = 0x8;
const POISON_ROW = 7;

test("a tick of health keeps cards, selection and icons; an arrival doesn't keep the selection", () => {
  const { party, uniqueTag } = Object.assign(samplePlayer(), { uniqueTag: 1 });
  // IS_DEBUFF 1 gives the icon the 'debuff' class, by which the test finds it.
  serveTables({ statuses: { [POISON_ROW]: { ICON: 3, IS_DEBUFF: 1 } } });
  // With nobody in sight, selecting a card sets no target and the card shows no level.
  vi.stubGlobal('GZM', { findByServerObjectIdx: () => null });
  const member = (serverTag: number) => Object.assign(new Member(), { serverTag, status: POISON_BIT });
  const ann = member(2);
  party.create();
  party.setLeader(0, uniqueTag);
  party.addMembers([ann]);
  setTemplate('party', markup);
  document.body.append(ui._element);
  const panel = ui.partyDialog(party);
  const find = (selector: string) => panel._element.querySelector<HTMLElement>(selector);

  find('.partymember')!.click();
  const icon = find('.debuff')!;
  expect(find('.health .bar')!.style.width).toBe('0%');
  party.updateMember(2, { ...ann, hp: 5, maxHP: 10 });
  expect([icon.isConnected, find('.kick.dimmed'), find('.health')!.textContent]).toEqual([true, null, '5 / 10']);
  party.updateMember(2, { ...ann, status: 0 });
  expect(find('.debuff')).toBeNull();

  // Three others beside the player fill the party, hence the title expected below.
  party.addMembers([member(3), member(4)]);
  expect([find('.kick.dimmed') !== null, find('.recruiting.dimmed')!.title]).toEqual([true, 'The party is full']);
  panel.close();
});
