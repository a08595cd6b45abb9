/** What the client fetches by address beside its modules: the address of each folder, and where its files lie. */
export const PAGE_FOLDERS: Record<string, string> = {
  '/gui/dialogs/templates/': 'src/gui/dialogs/templates',
  '/shaders/': 'src/shaders',
  '/public/': 'public',
};
