/*
 * Shows the friend list and lets the player add, remove or chat with a friend. `FriendsData` holds
 * the truth: each `changed` from it rebuilds all rows, and only the selected id is kept here from
 * one rebuild to the next. Adding goes through the data's own request, while removing tells the
 * server and the local data separately.
 */
import './friends.css';
import type { FriendsData } from '#src/gamedata/company/FriendsData';
import { isSameName } from '#src/helpers/chat/mentions';
import { span } from '#src/platform/markup';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('friends');

/** Who the player's friends are and whether they are online; a double press on one opens the chat with them. */
export class FriendsDialog extends Dialog {
  readonly #list = ui.list(this, '.friend-list')!;
  readonly #name = ui.textbox(this, '.friend-name')!;
  readonly #data: FriendsData;
  #selectedId: number | undefined;

  constructor(friends: FriendsData) {
    super('friends');
    this.#data = friends;
    this.#name.on('returnpressed', () => this.#add());
    ui.button(this, '.friend-add')!.on('clicked', () => this.#add());
    ui.button(this, '.friend-remove')!.on('clicked', () => this.#remove());
    this.listen(friends, 'changed', () => this.#show());
    this.#show();
    this.center();
  }

  #show(): void {
    // The choice is forgotten first and made again only if that friend still has a row. Otherwise
    // a removed friend would stay selected with nothing to show it.
    const selectedId = this.#selectedId;
    this.#selectedId = undefined;
    this.#list.clear();
    for (const friend of this.#data.friends) {
      const row = this.#list.append(ui.listitem());
      row._element.append(friend.online ? span('online', '●') : span('offline', '○'), ` ${friend.name}`);
      row.on('clicked', () => (this.#selectedId = friend.id));
      row.on('doubleclicked', () => {
        this.#selectedId = friend.id;
        ui.friendChatDialog(friend, true);
      });
      // The click runs the handler set above, so it has to come after it.
      if (friend.id === selectedId) row.click();
    }
  }

  #add(): void {
    const name = this.#name.text().trim();
    // An empty name, the player's own and one that `GCM` refuses all end here, with the text left
    // in the field.
    if (!name || isSameName(name, MC?.name) || GCM.refusesName(name)) return;
    // The field is emptied only when the request was taken, so a name that fails can be corrected.
    if (this.#data.request(name)) this.#name.text('');
  }

  #remove(): void {
    const friend = this.#selectedId === undefined ? null : this.#data.findById(this.#selectedId);
    if (!friend) {
      ui.messageBox('Select a friend first.');
      return;
    }
    // The name is another player's choice, so it is shown as plain text.
    const question = ui.messageBox(`Remove ${friend.name} from your friend list?`, ['Remove', 'Cancel'], {
      markup: false,
    });
    // `friend` was fixed when the question was put, so selecting another row meanwhile doesn't
    // change who is removed.
    question.on('remove', () => {
      // The server confirms nothing.
      netWorld?.friendDelete(friend.id);
      this.#data.remove(friend.id);
      ui._friendChatDialogs.get(friend.id)?.close();
    });
  }
}

declare global {
  interface UI {
    FriendsDialog: typeof FriendsDialog;
    friendsDialog: (friends: FriendsData) => FriendsDialog;
  }
}
ui.FriendsDialog = FriendsDialog;
ui.friendsDialog = (friends) => new FriendsDialog(friends);
