import * as THREE from 'three';
import type { Pawn } from '#src/pawns/Pawn';
import type { Bench } from '../props/Bench';
import { Meadow } from '../props/Meadow';

/** How far a walker goes to either side of its mark; metres. */
const STROLL = 3;
/** Of the window's width, what a troupe takes. */
const FILLED_WIDTH = 0.86;

interface Figure {
  readonly pawn: Pawn;
  /** Metres from the middle of the stage: to the right, and to the back. */
  readonly x: number;
  readonly y: number;
  /** Metres a second, and how far it has come. */
  speed: number;
  walked: number;
}

const place = new THREE.Vector3();

/** A meadow on which one troupe stands at a time, with buttons of its own on the bench. */
export class Stage {
  readonly figures: Figure[] = [];
  /** From where the camera looks: radians round the stage, 0 for the front. */
  angle = 0;
  readonly #meadow = new Meadow();
  readonly #bench: Bench;
  readonly #buttons: (() => void)[] = [];
  #view = { width: 10, height: 1, slope: 0 };

  constructor(bench: Bench) {
    this.#bench = bench;
    this.#meadow.addToScene();
    Object.assign(GZM, { inScene: true, map: this.#meadow });
  }

  /** Lets the camera see so many metres from side to side, at a height, looking down a slope. */
  frame(width: number, height: number, slope = 0.16): void {
    this.#view = { width, height, slope };
  }

  add<Kind extends Pawn>(pawn: Kind, x: number, y = 0): Kind {
    const figure = { pawn, x, y, speed: 0, walked: 0 };
    this.figures.push(figure);
    this.#move(figure);
    scene.add(pawn.rootObj);
    GZM.pawns.push(pawn);
    return pawn;
  }

  /** Sends a pawn to and fro at so many centimetres a second; 0 puts it back on its mark. */
  walk(pawn: Pawn, speed: number): void {
    Object.assign(this.figures.find((figure) => figure.pawn === pawn)!, { speed: speed / 100, walked: 0 });
  }

  /** Buttons that leave with the troupe. */
  choices<T>(title: string, choices: Readonly<Record<string, T>>, choose: (value: T) => void): void {
    this.#buttons.push(this.#bench.choices(title, choices, choose));
  }

  dismissPawns(): void {
    for (const { pawn } of this.figures.splice(0)) {
      pawn.rootObj.removeFromParent();
      pawn.destroy();
    }
    GZM.pawns.length = 0;
  }

  clear(): void {
    this.dismissPawns();
    for (const remove of this.#buttons.splice(0)) remove();
  }

  update(delta: number): void {
    this.#meadow.update(delta);
    for (const figure of this.figures) {
      figure.walked += figure.speed * delta;
      this.#move(figure);
      figure.pawn.update(delta);
    }
    const { width, height, slope } = this.#view;
    const distance = width / FILLED_WIDTH / (2 * camera.aspect * Math.tan(THREE.MathUtils.degToRad(camera.fov / 2)));
    camera.position.copy(this.#at(distance * Math.sin(this.angle), -distance * Math.cos(this.angle)));
    camera.position.z = this.#at(0, 0).z + height + distance * slope;
    // The figures stand low in the picture, clear of the bench.
    camera.lookAt(place.setZ(place.z + height + distance * 0.12));
  }

  /** Towards the front and back again, so that a row never runs into itself. Figures face -y. */
  #move({ pawn, x, y, walked }: Figure): void {
    const round = (walked + STROLL) % (4 * STROLL);
    const isBack = round > 2 * STROLL;
    pawn.setPosition(this.#at(x, y + (isBack ? round - 3 * STROLL : STROLL - round)));
    pawn.setDirection(isBack ? Math.PI : 0);
  }

  #at(x: number, y: number): THREE.Vector3 {
    return this.#meadow.placeAt(x, y, 0, place);
  }
}
