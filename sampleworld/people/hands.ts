/*
 * Builds both forearms with sleeve, palm, thumb and, if a paint is given for it, a cuff, and ties
 * them to the arm bones. One arm is modelled in the elbow's own space: x runs from the elbow to
 * the wrist at FOREARM, negative y is the front and negative z the arm's underside. It is then
 * carried to the body, paired, lit and bound.
 */
import type { Paint } from '../palette';
import type { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { FOREARM } from './avatarRigs';
import { elbowSpace, type Gender, skinFigure } from './figure';

export interface HandsLook {
  sleeve: Paint;
  hand: Paint;
  cuff?: Paint;
}

/** Forearms and hands, half closed, so that they hold what they are given. */
export function hands(gender: Gender, { sleeve, hand, cuff }: HandsLook): Shape {
  const slim = gender === 'male' ? 1 : 0.86;
  const arm = tube(
    [
      { at: [-0.02, 0, 0], width: 0.045 * slim },
      { at: [0.07, 0, 0], width: 0.05 * slim, depth: 0.047 * slim },
      { at: [FOREARM - 0.02, 0, 0], width: 0.034 * slim, depth: 0.031 * slim },
      { at: [FOREARM + 0.01, 0, 0], width: 0.031 * slim, depth: 0.028 * slim },
    ],
    { sides: 8, paint: sleeve },
  );
  // The last rings bend to the underside and slightly back towards the wrist, which curls the hand
  // into a grip.
  const palm = tube(
    [
      { at: [FOREARM - 0.005, 0, 0], width: 0.024 * slim, depth: 0.03 * slim },
      { at: [FOREARM + 0.04, 0, 0], width: 0.026 * slim, depth: 0.046 * slim },
      { at: [FOREARM + 0.085, 0, -0.004], width: 0.023 * slim, depth: 0.045 * slim },
      { at: [FOREARM + 0.115, 0, -0.026], width: 0.019 * slim, depth: 0.042 * slim },
      { at: [FOREARM + 0.112, 0, -0.056], width: 0.015 * slim, depth: 0.036 * slim },
    ],
    { sides: 8, paint: hand, end: 0.006 },
  );
  const thumb = tube(
    [
      { at: [FOREARM + 0.025, -0.03 * slim, -0.006], width: 0.017 * slim },
      { at: [FOREARM + 0.06, -0.054 * slim, -0.022], width: 0.015 * slim },
      { at: [FOREARM + 0.085, -0.052 * slim, -0.045], width: 0.011 * slim },
    ],
    { sides: 6, paint: hand, end: 0.008 },
  );
  const shape = arm.add(palm, thumb);
  if (cuff) {
    shape.add(
      tube(
        [
          { at: [FOREARM - 0.075, 0, 0], width: 0.052 * slim },
          { at: [FOREARM - 0.012, 0, 0], width: 0.042 * slim },
        ],
        { sides: 8, paint: cuff },
      ),
    );
  }
  // Into the body's space first, then doubled: elbowSpace is that of the left arm, and skinFigure
  // tells the sides apart by the body's x.
  const pair = shape.transform(elbowSpace(gender)).pair().light();
  return skinFigure(pair, gender, '', 'upperarm forearm hand');
}
