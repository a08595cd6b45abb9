/** The dragon egg at each stage of cracks, and every prop and burst of its events, in both palettes. */
import * as THREE from 'three';
import { DragonEggFx as Fx } from '#src/effects/escorts/DragonEggFx';
import { DragonEggModel } from '#src/effects/escorts/DragonEggModel';
import { liveBursts, styles } from '#src/effects/escorts/props/Burst';
import { type Prop, times } from '#src/effects/escorts/props/Prop';
import { State } from '#src/states/State';
import { Bench } from '../props/Bench';
import { HOURS } from '../props/HOURS';
import { Meadow } from '../props/Meadow';

/** Seconds in which the things go through their states. */
const CYCLE = 8;
/** Where the camera stands, and what it looks at; metres. */
const VIEWS = {
  Props: { from: [0, -10, 7.5], to: [0, 4, 0] },
  Eggs: { from: [0, -6.6, 1.5], to: [0, -3, 0.5] },
  Bursts: { from: [0, -13, 12], to: [0, 3, 0] },
} as const;
type View = keyof typeof VIEWS;

export class EventsState extends State {
  /**
   * Stands at the height of the ground in the middle of the meadow. Bursts hang from it directly,
   * all else from the stand, which can thus be hidden without them.
   */
  readonly #root = new THREE.Object3D();
  readonly #stand = new THREE.Object3D();
  /**
   * One for each stage from 0 to 3. They outlive a change of palette, which rebuilds the props
   * alone.
   */
  readonly #eggs = times(4, () => new DragonEggModel());
  /**
   * `play` is already bound to its own prop, so props of different kinds fit in one list.
   */
  #props: { prop: Prop; play?(share: number): void }[] = [];
  #meadow!: Meadow;
  #view: View = 'Props';
  #theme = 'hell';
  #time = 0;

  override enter(): void {
    this.#meadow = new Meadow();
    this.#meadow.addToScene();
    this.#root.position.copy(this.#meadow.placeAt(0, 0));
    scene.add(this.#root.add(this.#stand));
    WorldEnv.syncTime(HOURS.Night);
    for (const [stage, egg] of this.#eggs.entries()) {
      egg.setCracks(stage);
      // Centres the row: the four eggs stand at x -1.65, -0.55, 0.55 and 1.65.
      egg.rootObj.position.set(1.1 * (stage - 1.5), -3, 0);
      this.#stand.add(egg.rootObj);
    }
    const bench = new Bench();
    bench.hours();
    bench.choices<View>('Show', { Props: 'Props', Eggs: 'Eggs', Bursts: 'Bursts' }, (view) => {
      this.#view = view;
      Fx.clearAll();
    });
    // The props get their palette when they are made, so a new one means a full `#setUp`.
    bench.choices('Palette', { Hell: 'hell', Classic: 'classic' }, (theme) => this.#setUp(theme));
    bench.choices('The eggs', { Hit: 'flashHit', Restore: 'flashRestore' } as const, (flash) => {
      for (const egg of this.#eggs) egg[flash]();
    });
    this.#setUp(this.#theme);
  }

  override update(delta: number): void {
    this.#time += delta;
    this.#meadow.update(delta);
    for (const { prop, play } of this.#props) {
      // Runs from 0 up to just below 1 and starts over: after 10 seconds, with a cycle of 8, it is
      // 0.25.
      play?.((this.#time / CYCLE) % 1);
      prop.update(delta);
    }
    for (const egg of this.#eggs) egg.update(delta);
    this.#stand.visible = this.#view !== 'Bursts';
    // The next round of bursts waits until none of the last is alive, so they don't pile up.
    if (this.#view === 'Bursts' && liveBursts.length === 0) this.#burstAll();
    Fx.update(delta);

    const { from, to } = VIEWS[this.#view];
    const target = new THREE.Vector3(...to);
    // Backs the camera off along its line of sight when the window is narrow: 600 wide and 1000
    // high gives 2, twice the distance. A factor above 1 carries lerpVectors past `from`, which is
    // wanted here.
    const stepBack = Math.max(1, (1.2 * innerHeight) / innerWidth);
    camera.position.lerpVectors(target, new THREE.Vector3(...from), stepBack).add(this.#root.position);
    // `add` changes the target itself, so this has to follow the line above, which still needs it
    // relative to the root.
    camera.lookAt(target.add(this.#root.position));
    // Checked on each frame, since the egg's mesh may come later than `enter`.
    if (this.#eggs[0].mesh) document.body.dataset.ready = 'true';
  }

  #setUp(theme: string): void {
    this.#theme = theme;
    // Takes the old props out of the list as it disposes of them, so that `update` can't reach
    // them any more.
    for (const { prop } of this.#props.splice(0)) prop.dispose();
    // The type parameter lets each `play` use the methods of its own kind of prop. A prop without
    // `play` stays in the list and is merely updated.
    const put = <Kind extends Prop>(prop: Kind, x: number, y: number, play?: (prop: Kind, share: number) => void) => {
      prop.rootObj.position.set(x, y, 0);
      this.#stand.add(prop.rootObj);
      this.#props.push({ prop, play: play && ((share) => play(prop, share)) });
    };
    // The countdown runs from 1 down towards 0 as the share grows, and the last fifth of the cycle
    // shows the lock.
    put(new Fx.GroundAura(theme), -3.4, -2.4, (aura, share) => {
      aura.setCountdown(1 - share);
      aura.setLocked(share > 0.8);
    });
    put(new Fx.CarrierHalo(theme), 3.2, -2.4, (halo, share) => halo.setCracks(4 * share));
    put(new Fx.Altar(theme), -5.5, 1);
    put(new Fx.Ward(theme), -2.6, 1);
    put(new Fx.Ward(theme), -0.6, 1, (ward) => {
      ward.setState('active');
      ward.setRecoveryPoint(true);
    });
    put(new Fx.Switch(theme), 1.5, 1, (lever, share) => {
      lever.setTarget(2.5, 6);
      lever.setActive(share < 0.7);
    });
    put(new Fx.Lure(theme), 3.2, 1, (lure, share) => lure.setCollected(share > 0.8));
    put(new Fx.GuardianMark(), 5.8, 1, (mark, share) => mark.setDistracted(share > 0.5));
    put(new Fx.Nest(3, theme), -4, 7);
    put(new Fx.Barrier(3, theme), 4, 7, (barrier, share) => barrier.setOpen(share > 0.75));
    // Whole until 0.4, broken until 0.6, then rebuilt. The progress means something in that last
    // part only, where a share of 0.8 gives 0.5; before it, the value is negative. The height is
    // set here because `put` places everything at 0.
    put(new Fx.Bridge(), -5, 13, (bridge, share) => {
      bridge.rootObj.position.z = 1.5;
      bridge.setState(share < 0.4 ? 'built' : share < 0.6 ? 'broken' : 'building', (share - 0.6) / 0.4);
    });
    const way = [-7, 7].map((x) => new THREE.Vector3(x, 0, 0));
    put(new Fx.RouteLine(way, theme), 0, -1, (line, share) => line.setProgress(share));
  }

  #burstAll(): void {
    // A grid with four columns, 4.5 apart: the sixth name, at index 5, bursts at x -2.25 and y
    // 1.5.
    for (const [i, name] of Object.keys(styles).entries()) {
      Fx.burst(this.#root, name, 4.5 * ((i % 4) - 1.5), 4.5 * Math.floor(i / 4) - 3, 0, this.#theme);
    }
  }
}

StateManager.register('events', EventsState);
