const series = (first: number, step: number, length: number) => Array.from({ length }, (_, i) => first + step * i);

/** What a new character's maker may choose from, as it is sent. */
export const FIRST_LOOKS = {
  gender: [0, 1],
  face: [...series(1, 7, 20), ...series(162, 7, 9)],
  hairStyle: series(0, 5, 21),
};
