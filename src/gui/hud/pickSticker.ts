import { STICKER_COOLDOWN_MS, stickerMessage } from '../../helpers/chat/stickers';
import type { Dialog } from '../widgets/Dialog';

/** A sticker is a line of chat, and the server mutes whoever sends too many of those. */
let isReady = true;

/** Opens the sticker menu, and sends what is picked there. */
export function pickSticker(): Dialog {
  const picker = ui.stickerPickerDialog();
  picker.setReady(isReady);
  picker.on('pick', sendSticker);
  return picker;
}

function sendSticker(id: string): void {
  const line = stickerMessage(id);
  if (!line || !netGame || !isReady) return;
  netGame.chatSay(line);
  setReady(false);
  setTimeout(() => setReady(true), STICKER_COOLDOWN_MS);
}

function setReady(ready: boolean): void {
  isReady = ready;
  ui.findDialog(ui.StickerPickerDialog)?.setReady(ready);
}
