import type { RespawnDialog } from '#src/gui/dialogs/combat/RespawnDialog';
import { closeWithZone } from '../questions';

let _respawnDialog: RespawnDialog | null = null;

/** Asks the dead player where to rise. The server answers the choice with a teleport. */
export function promptRespawn(): void {
  // A live match stands its fighters up by its own clock.
  if (_respawnDialog || (KingOfTheDragon.isLive() && KingOfTheDragon.onArena())) return;
  const prompt = closeWithZone(ui.respawnDialog());
  _respawnDialog = prompt;
  prompt.atEnd(() => {
    _respawnDialog = null;
  });
  prompt.on('save-town', () => choose(GameClient.REVIVE_SAVE_TOWN));
  prompt.on('current-field', () => choose(GameClient.REVIVE_CURRENT_FIELD));
}

/** Answers whether it was open. */
export function closeRespawnPrompt(): boolean {
  const prompt = _respawnDialog;
  prompt?.close();
  return prompt !== null;
}

function choose(respawnType: number): void {
  closeRespawnPrompt();
  netGame?.userDied(respawnType);
}
