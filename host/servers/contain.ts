/** A fault in one step is told, and costs neither the steps that follow nor the host. */
export function contain(step: () => void): void {
  try {
    step();
  } catch (error) {
    console.error('Something on the game servers went wrong, and is left out:', error);
  }
}
