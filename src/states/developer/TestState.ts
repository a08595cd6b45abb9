/*
 * Builds a scene for trying several things together: a zone with a replaced sky, a dressed avatar,
 * camera flights started from debug buttons, and an inventory window filled with sample items. The
 * intro flight is loaded before the state is first entered. Entering then starts the zone, the
 * avatar and the bag side by side; the bag waits for its own data lists and replaces the global MC
 * when they arrive, so it does not depend on the avatar in the scene.
 */
import * as THREE from 'three';
import { ITEMLOC, ITEMTYPE } from '../../constants/items';
import { FlyControls } from '../../controls/FlyControls';
import type { MapManager } from '../../maps/MapManager';
import { putUpSky } from '../../maps/sky/loadSky';
import { decodePackedItem } from '../../net/packets/values/packedItem';
import { MyCharacter } from '../../objects/MyCharacter';
import { makePlayerModels } from '../../objects/playerModels';
import type { CharPawn } from '../../pawns/avatar/CharPawn';
import { CameraFlights } from '../login/CameraFlights';
import { State } from '../State';
import { addDressedAvatar } from './addDressedAvatar';
import { FLY_SPEED, openTestZone, updateTestZone } from './openTestZone';

const CAMERA_MOTIONS = {
  canim_intro: 'INTRO01',
  canim_inselect: 'INSELECT01',
  canim_ingame: 'INGAME01',
  canim_create: 'CREATE01',
  canim_outcreate: 'OUTCREATE01',
} as const;

/**
 * Derived from the table's keys: a new entry there can be played by name at once, and a misspelt
 * name does not compile.
 */
type CameraMotion = keyof typeof CAMERA_MOTIONS;

const ZONE = 2;
const SKY = '3DDATA/DIDUZ/SKY';
const CAMERA_AT = new THREE.Vector3(5200, 5450, 140);
const AVATAR_AT = new THREE.Vector3(5205, 5205, 1);

const SAMPLE_MONEY = 200;
const SAMPLE_ITEMS = [
  { itemType: ITEMTYPE.HELMET, itemNo: 222, location: ITEMLOC.INVENTORY, slotNo: 0, durability: 32, lifespan: 100 },
  { itemType: ITEMTYPE.WEAPON, itemNo: 1, location: ITEMLOC.EQUIPPED_EQUIP, slotNo: 7, durability: 19, lifespan: 99 },
  { itemType: ITEMTYPE.BOOTS, itemNo: 29, location: ITEMLOC.EQUIPPED_EQUIP, slotNo: 6, durability: 7, lifespan: 99 },
  { itemType: ITEMTYPE.ARMOR, itemNo: 29, location: ITEMLOC.EQUIPPED_EQUIP, slotNo: 3, durability: 12, lifespan: 99 },
];

/** For developers: a zone under a sky, an avatar, flights of the camera, and the bag's window over a few items. */
export class TestState extends State {
  readonly flights = new CameraFlights('3DDATA/TITLEETORV', CAMERA_MOTIONS);
  controls: FlyControls | undefined;
  world: MapManager | undefined;
  avatar: CharPawn | undefined;

  override prepareOnce(callback: () => void): void {
    // The callback is handed straight to the loader, so the state waits for this one flight and
    // not for the other four in the table.
    this.flights.load(['canim_intro'], callback);
  }

  override enter(): void {
    debugGui.addButton('Go In Select', () => this.playCamAnim('canim_inselect', 1));
    debugGui.addButton('Go In Game', () => this.playCamAnim('canim_ingame', 1));
    // After the zone's own sky, which would take its place.
    this.world = openTestZone(ZONE, () => putUpSky(`${SKY}/DAY01.QMS`, `${SKY}/DAY01.DDS`, `${SKY}/NIGHT01.DDS`));
    camera.position.copy(CAMERA_AT);
    camera.lookAt(AVATAR_AT);
    this.controls = new FlyControls(camera);
    this.controls.movementSpeed = FLY_SPEED;
    this.avatar = addDressedAvatar(AVATAR_AT);
    openSampleBag();
  }

  override update(delta: number): void {
    this.controls?.update(delta);
    updateTestZone(this.world, delta);
    this.avatar?.update(delta);
  }

  playCamAnim(name: CameraMotion, loopCount: number): void {
    this.flights.play(name, loopCount);
  }
}

function openSampleBag(): void {
  // Taken before the request, so the logged time covers the whole wait until all four lists are
  // there.
  const start = performance.now();
  GDM.get('item_data', 'skill_data', 'list_status', 'list_grade', () => {
    console.log(`The item data took ${Math.round(performance.now() - start)} ms.`);
    // The item number sits above the low five bits, which hold the type: number 29 becomes 928
    // before the type is merged in. The sample is spread last, so its own location, slot,
    // durability and lifespan win over whatever was decoded from the packed value.
    const items = SAMPLE_ITEMS.map((item) => ({
      ...decodePackedItem((item.itemNo << 5) | item.itemType, 0)!,
      ...item,
    }));
    // The window shows the load of whoever carries the bag.
    MC = Object.assign(new MyCharacter(), { level: 1 });
    makePlayerModels(MC);
    MC.inventory.setMoney(SAMPLE_MONEY);
    MC.inventory.setItems(items);
    // Comes after the items are set, so that the load takes them into account.
    MC.updateWeight();
    // Opened last, when money, items and weight are already in place for its first display.
    ui.inventoryDialog(MC.inventory);
  });
}

/**
 * Merges the state's name into the global States interface, which gives the name its type across
 * the program.
 */
declare global {
  interface States {
    test: TestState;
  }
}
StateManager.register('test', TestState);
