/** Given what a sender gave back: none goes out while the one before is unanswered, and the player must know. */
export function wasSent(sent: boolean | undefined): boolean {
  if (sent === false) GCM.system('Your last piece of work is not finished yet -- try again in a moment.');
  return sent === true;
}
