/** The two ways out of the world. The server's answer to the exit ends the stay, and with it the HUD. */

export function logout(): void {
  confirm('Leave the game and return to the login screen?', 'Logout', () => {
    exit('Logging out...', false);
    DualClient.logoutGuest();
  });
}

export function selectServer(): void {
  confirm('Leave the game and go to server selection? You will not need to log in again.', 'Switch', () =>
    exit('Returning to server selection...', true),
  );
}

/** A player who can't be asked is let go. */
function confirm(question: string, answer: string, leave: () => void): void {
  const box = ui.safeOpen('The confirmation box', () => ui.messageBox(question, [answer, 'Cancel']));
  if (box) box.on(answer.toLowerCase(), leave);
  else leave();
}

function exit(line: string, switchServer: boolean): void {
  GCM.system(line);
  MC?.party.leave();
  netGame?.exit(switchServer);
}
