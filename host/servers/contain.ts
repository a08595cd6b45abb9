let faults = 0;

/** How many there have been since the process began: what a player is spared, a test must still notice. */
export const containedFaults = (): number => faults;

/** A fault in one step is told, and costs neither the steps that follow nor the host. */
export function contain(step: () => void): void {
  try {
    step();
  } catch (error) {
    faults++;
    console.error('Something on the game servers went wrong, and is left out:', error);
  }
}
