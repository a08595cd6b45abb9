/** A bright afternoon by a lake, as hard on the interface's legibility as the game's own view. */
export function paintWorld(canvas: HTMLCanvasElement): void {
  // Setting a canvas's size also wipes it and resets its context, so the whole picture is painted
  // anew on each call.
  const width = (canvas.width = innerWidth);
  const height = (canvas.height = innerHeight);
  const context = canvas.getContext('2d')!;
  // Sets the colour only; the shape is drawn by whatever follows. from and to are shares of the
  // height, and beyond them the end colours go on.
  const fill = (top: string, bottom: string, from: number, to: number) => {
    const gradient = context.createLinearGradient(0, from * height, 0, to * height);
    gradient.addColorStop(0, top);
    gradient.addColorStop(1, bottom);
    context.fillStyle = gradient;
  };
  // Three sines of different pace make the ridge. Their weights add up to 0.96, so base 0.42 with
  // rise 0.1 stays between 0.324 and 0.516 of the height.
  const hills = (base: number, rise: number, waves: number, shift: number) => {
    context.beginPath();
    context.moveTo(0, height);
    // Runs up to one step past the width, so that the ridge reaches the right edge even when the
    // width is no multiple of 6.
    for (let x = 0; x < width + 6; x += 6) {
      const t = (x / width) * waves + shift;
      context.lineTo(
        x,
        height * (base - rise * (Math.sin(t) * 0.6 + Math.sin(t * 2.3 + 1) * 0.3 + Math.sin(t * 7) * 0.06)),
      );
    }
    context.lineTo(width, height);
    context.fill();
  };

  // From here on, painted from back to front: sky, sun, two ranges of hills, lake, glints and the
  // near meadow.
  fill('#4e9fd8', '#fbe9c0', 0, 0.55);
  context.fillRect(0, 0, width, height);
  context.fillStyle = 'rgb(255 250 225 / 0.95)';
  context.beginPath();
  // 7 radians are a little more than a full turn, which closes the circle.
  context.arc(width * 0.74, height * 0.2, height * 0.05, 0, 7);
  context.fill();
  fill('#9fc0cf', '#c9d9cf', 0.3, 0.6);
  hills(0.42, 0.1, 9, 0);
  fill('#7fae7b', '#a5c583', 0.4, 0.7);
  hills(0.5, 0.06, 7, 2);
  fill('#8fd0dd', '#2f7f9f', 0.56, 0.8);
  context.fillRect(0, height * 0.56, width, height);
  context.fillStyle = 'rgb(255 255 255 / 0.35)';
  for (let i = 0; i < 90; i++) {
    // Multiples of a fraction, taken modulo 1, scatter the glints without chance, so a repaint
    // gives the same pattern. Glint 2 has depth 0.236: 34 pixels long and 1.5 high. Deeper ones
    // lie lower and are larger, as if nearer.
    const depth = (i * 0.618) % 1;
    context.fillRect(((i * 0.377) % 1) * width, height * (0.57 + depth * 0.18), 20 + depth * 60, 1 + depth * 2);
  }
  fill('#86b94f', '#3f6d2c', 0.7, 1);
  hills(0.8, 0.05, 5, 4);
}
