/*
 * Feeds a ScriptedClient every command that has a handler, with every action byte, and fails if
 * one throws without a page.
 */
import { expect, test, vi } from 'vitest';
import { TorvPacket } from '#src/net/TorvPacket';
import { ScriptedClient } from './ScriptedClient';

test('nothing that a zone can say makes scripted company ask for a page', () => {
  for (const channel of ['log', 'warn'] as const) vi.spyOn(console, channel).mockReturnValue();
  const client = new ScriptedClient();
  for (const cmd of ScriptedClient.packetHandlers.keys()) {
    for (let action = 0; action <= 0xff; action++) {
      // Zeros behind the action byte, but for the one member of a party's roster
      const packet = new TorvPacket(cmd, 10, 0xffff);
      packet.addBytes(Uint8Array.of(action, 0, 0, 0, 0, 0, 0, 0, 0, 1), 0, 10);
      // The message names command and action, since one test covers all the pairs.
      expect(() => client._handlePacket(packet), `0x${cmd.toString(16)} ${action}`).not.toThrow();
    }
  }
});
