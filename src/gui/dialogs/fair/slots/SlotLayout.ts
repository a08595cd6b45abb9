/** Where the layers lie, in percent of the stage. They are given in the coordinates of `art/cabinet.svg`. */
const [WIDTH, HEIGHT] = [1180, 1420];

/**
 * From art units to percent: x = 590 of 1180 becomes 50.
 */
const point = (x: number, y: number) => ({ x: (100 * x) / WIDTH, y: (100 * y) / HEIGHT });
const box = (left: number, top: number, width: number, height: number) => ({
  left: (100 * left) / WIDTH,
  top: (100 * top) / HEIGHT,
  width: (100 * width) / WIDTH,
  height: (100 * height) / HEIGHT,
});
/**
 * A square in the art, given by its centre. Its percentages differ because the stage is taller
 * than wide: a size of 220 becomes about 18.6% by 15.5%.
 */
const around = (x: number, y: number, size: number) => box(x - size / 2, y - size / 2, size, size);

export type Point = ReturnType<typeof point>;
export type Box = ReturnType<typeof box>;

/**
 * The keys serve as names too: layOutStage() looks a layer's data-box up in here, so a renamed box
 * must be renamed in the template as well.
 */
export const SlotLayout = {
  stage: { srcWidth: WIDTH, srcHeight: HEIGHT },
  cabinet: box(0, 0, WIDTH, HEIGHT),
  glass: box(311, 601, 519, 341),
  drum: box(321, 620, 499, 304),
  faces: [box(338.7, 625.8, 124.2, 292.7), box(504.2, 625.8, 135.2, 292.7), box(681.5, 625.8, 119.6, 292.7)],
  window: box(321, 611, 499, 321),
  windowFrame: box(291, 581, 559, 381),
  flames: [around(190, 300, 220), around(572, 95, 220), around(954, 300, 220)],
  gems: [190, 954]
    .flatMap((x) => [600, 1000].map((y) => around(x, y, 110)))
    .concat(around(572, 235, 130), around(572, 1330, 110)),
  lever: box(990, 560, 150, 250),
  leverBall: around(1075, 622, 150),
  /** In percent of the lever's own box. */
  leverPivot: { x: 17.3469, y: 116.4 },
  spin: box(305, 1000, 540, 180),
  spinFace: box(395, 1015, 360, 150),
  costTag: point(575, 1227.5),
  resultAnchor: point(575, 400),
  coins: [point(177, 1280), point(967, 1270)],
};

const reels = SlotLayout.window;
/**
 * The middle of the window is at 570.5 by 771.5 in the art, about 48.3% and 54.3% of the stage.
 * The jackpot card and the showers start from it.
 */
export const REELS_CENTRE: Point = { x: reels.left + reels.width / 2, y: reels.top + reels.height / 2 };
