/*
 * Chat commands that open and close the staff's editors and take staff to another map. What a
 * command returns is its answer, and undefined means there is nothing to say. The table at the end
 * wraps each command in the staff check.
 */
import { PLACES } from '#sampleworld/tables/zones/places';
import * as packets from '#src/net/packets/game/staff/staffEdits';
import { isStaff } from '../../rules/forStaff';
import type { Player } from '../../types';

/** It may answer with a line for whoever typed it. */
type Command = (player: Player, argument: string) => string | undefined;

const editor =
  (name: string, mode: typeof packets.gateEditMode): Command =>
  (player, argument) => {
    if (argument === 'help') return `${name} opens the editor, ${name} off closes it. All else is done in its panel.`;
    // Whatever isn't "off" or "help" switches the editor on, an empty argument too.
    player.push(mode, { on: argument !== 'off' });
  };

const goToMap: Command = (player, argument) => {
  // Text that is no number becomes NaN, which finds no map and is refused.
  const zoneNo = Number(argument);
  if (!PLACES[zoneNo]) return `There is no map ${argument} here.`;
  player.zones.send(player, zoneNo);
};

/**
 * The check runs at each use, not when the table is built.
 */
const onlyStaff =
  (command: Command): Command =>
  (player, argument) =>
    isStaff(player) ? command(player, argument) : 'Only GMs can do that.';

/** What staff may type into the chat. */
export const STAFF_COMMANDS = {
  '/gate': onlyStaff(editor('/gate', packets.gateEditMode)),
  '/gem': onlyStaff(editor('/gem', packets.gemEditMode)),
  '/npcedit': onlyStaff(editor('/npcedit', packets.npcEditMode)),
  '/gotomap': onlyStaff(goToMap),
} as const;
