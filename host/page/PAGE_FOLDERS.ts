/** The address of the windows' templates. It is flat, in whichever room a window lives. */
export const TEMPLATES = '/gui/dialogs/templates/';

/** What the client fetches by address beside its modules: the address of each folder, and where its files lie. */
export const PAGE_FOLDERS: Record<string, string> = {
  [TEMPLATES]: 'src/gui',
  '/shaders/': 'src/shaders',
  '/public/': 'public',
};
