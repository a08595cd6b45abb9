/*
 * Gives each item a picture and, through IconTable, a cell number. The parcel takes cell 0 and
 * stands in for names without a line; 'Reading Glasses' takes 1, and the rest follow in the order
 * of the lines. Spread lists are dealt where they stand, so a row added to CUT_GEMS, PET_THINGS,
 * FINERY_ICONS or RIDING_ICONS moves the lines after it on by one. A name that comes twice keeps
 * its first place but shows its last picture. Pet photos are functions that wait until an Easel
 * calls them with a size.
 */
import { PetItems } from '#src/gamedata/pets/PetItems';
import { accessoryPhoto, outfitPhoto } from '../pets/petPictures';
import { CUT_GEMS } from '../tables/items/gems';
import { PET_THINGS } from '../tables/npcs/pets';
import { FINERY_ICONS } from './FINERY_ICONS';
import { IconTable } from './IconTable';
import { sparkle } from './painting/layers';
import * as clothes from './pictures/clothes';
import * as goods from './pictures/goods';
import * as signs from './pictures/signs';
import * as weapons from './pictures/weapons';
import * as workbench from './pictures/workbench';
import { RIDING_ICONS } from './RIDING_ICONS';

/** What lies behind each family of items, so that a bag can be read by its colours. */
const WORN = 'silver';
/**
 * Shields lie on it as well as weapons. Three cart parts in RIDING_ICONS name the same paint for
 * themselves, so a change here leaves those behind.
 */
const ARMS = 'irisBlue';
/**
 * For flasks, food, books and tools, among others. RIDING_ICONS writes this paint out again behind
 * its whistles and horns, so both places must change together if they are to stay one family.
 */
const USED = 'pine';
/**
 * Sets jewels and festive dresses apart from plain clothes and materials: 'Anchor Rune' lies on
 * STUFF, 'Nepturune' on this. FINERY_ICONS has the same paint under the name FINE, for boxed
 * outfits, wings and draughts.
 */
const PRECIOUS = 'heather';
/**
 * Also lies behind the parcel, so a thing without a line looks like a material at first sight.
 */
const STUFF = 'earth';
/**
 * Of the cart parts in RIDING_ICONS only the back seat has this paint; the frames, the engine and
 * the sails there lie on rose or irisBlue.
 */
const CART = 'moss';
/**
 * Lies behind the pet photos alone, and shows wherever their alpha lets it through.
 */
const PETS = 'blossom';
/**
 * The boxes in FINERY_ICONS, of outfits and of the cart, lie on the same gold.
 */
const QUEST = 'gold';

/**
 * Indexed by the tier of a gem, which must be 0, 1 or 2: a gem of tier 1 gets goods.gem, called
 * with its own paint. A tier beyond the list would find undefined, and calling that throws while
 * the module loads, so a new tier needs a new cut here.
 */
const GEM_CUTS = [goods.roughGem, goods.gem, goods.radiantGem];

/** The picture of each item, by its name. A new line goes at the end, so that all others keep their cells. */
export const ITEM_ICONS = new IconTable(0, [STUFF, goods.parcel], {
  'Reading Glasses': [WORN, clothes.glasses],
  'Straw Hat': [WORN, clothes.strawHat],
  "Ferryman's Hood": [WORN, clothes.hood],
  'Linen Shirt': [WORN, clothes.shirt],
  "Fisher's Jerkin": [WORN, clothes.jerkin],
  "Warden's Coat": [WORN, clothes.coat],
  'Rope Gloves': [WORN, clothes.ropeGlove],
  "Warden's Gauntlets": [WORN, clothes.gauntlet],
  'Wading Boots': [WORN, clothes.boot('saddle', 'sand')],
  "Warden's Boots": [WORN, clothes.boot('night', 'steel')],
  'Wicker Basket': [WORN, clothes.basket],
  'Dragonfly Wings': [WORN, clothes.wings],
  'Heron Wings': [WORN, clothes.featheredWings('steel', 'snow')],
  'Ember Wings': [WORN, clothes.featheredWings('ember', 'amber')],
  'Dusk Moth Wings': [WORN, clothes.mothWings],
  "Wayfarer's Pack": [WORN, clothes.pack],
  "Warden's Banner": [WORN, clothes.banner],
  'Shell Ring': [PRECIOUS, clothes.shellRing],
  'Amber Pendant': [PRECIOUS, clothes.pendant],
  'Silver Hook': [PRECIOUS, clothes.hook],
  Reedcutter: [ARMS, weapons.reedcutter],
  'Caulking Mallet': [ARMS, weapons.mallet],
  Oarblade: [ARMS, weapons.oarblade],
  'Eel Spear': [ARMS, weapons.eelSpear],
  "Woodwright's Axe": [ARMS, weapons.axe],
  'Willow Bow': [ARMS, weapons.bow],
  'Spark Pistol': [ARMS, weapons.pistol],
  'Heron Staff': [ARMS, weapons.heronStaff],
  'Lantern Wand': [ARMS, weapons.lanternWand],
  'Otter Claws': [ARMS, weapons.claws],
  Cormorant: [ARMS, weapons.crossbow],
  'Barrel Lid': [ARMS, weapons.barrelLid],
  'Lakeglass Shield': [ARMS, weapons.lakeglassShield],
  'Springwater Flask': [USED, goods.flask('ember')],
  'Mint Tea': [USED, goods.tea],
  'Smoked Eel': [USED, goods.eel('bronze')],
  'Mending Hammer': [USED, goods.hammer],
  'Book of Mending Light': [USED, goods.book('leaf', signs.cross('snow'))],
  'Socket Drill': [USED, goods.drill],
  'Lamp Oil': [USED, goods.oilCan],
  'Driftwood Chest': [USED, goods.chest],
  'Book of Second Thoughts': [USED, goods.book('ember', signs.turningArrow('gold'))],
  'Book of Clean Slates': [USED, goods.book('dusk', signs.feather)],
  'Ribbon of Diligence': [USED, goods.medal('irisBlue')],
  'Gem Pick': [USED, goods.gemPick],
  'Gem Tongs': [USED, goods.gemTongs],
  ...Object.fromEntries(CUT_GEMS.map(({ name, paint, tier }) => [name, [PRECIOUS, GEM_CUTS[tier](paint)]])),
  'Enchanted Stone': [PRECIOUS, goods.radiantGem('lamp')],
  Driftwood: [STUFF, goods.driftwood],
  'Reed Fibre': [STUFF, goods.bundle('willow', 'saddle')],
  'Hopper Shell': [STUFF, goods.carapace],
  'Autumn Leaf': [STUFF, goods.leaf('amber')],
  'Boar Bristle': [STUFF, goods.bundle('copper', 'linen')],
  'Bog Oak': [STUFF, workbench.log],
  'Bog Iron': [STUFF, workbench.ingots],
  'Tide Talisman': [STUFF, workbench.talisman],
  'Shore Bindrune': [STUFF, workbench.runeStone('stone', workbench.knot)],
  'Ember Salt': [STUFF, workbench.heap('ember')],
  'Lampglass Dust': [STUFF, [workbench.heap('frost'), sparkle(70, 30, 15, 'snow')]],
  'Hearth Ash': [STUFF, workbench.heap('stone')],
  'Kingfisher Rune': [STUFF, workbench.runeStone('lake', workbench.dive)],
  'Anchor Rune': [STUFF, workbench.runeStone('iron', workbench.anchor)],
  'Mooring Rune': [STUFF, workbench.runeStone('moss', workbench.ring)],
  Nepturune: [PRECIOUS, workbench.runeStone('irisBlue', workbench.trident)],
  'Thin Lye': [STUFF, workbench.vial('wheat')],
  'Glasswort Spirit': [STUFF, workbench.vial('leaf')],
  Stillwater: [STUFF, workbench.vial('irisBlue')],
  "Maker's Amulet": [PRECIOUS, workbench.amulet(goods.hammer)],
  "Cutter's Crystal": [PRECIOUS, workbench.amulet(goods.gem('frost'))],
  "Wainwright's Pin": [STUFF, workbench.pin],
  "Master's Hammer": [USED, workbench.maul('gold', 'night')],
  'Fickle Hammer': [USED, workbench.maul('charm', 'rose')],
  'Willow Arrow': [STUFF, goods.arrows],
  'Lead Shot': [STUFF, goods.shot],
  'Clay Shell': [STUFF, goods.clayShell],
  "Ondra's Letter": [QUEST, goods.letter],
  'Cart Frame': [CART, goods.cartFrame],
  'Tea Kettle Engine': [CART, goods.kettle],
  'Mill Wheels': [CART, goods.wheel],
  'Lantern Feast Dress': [PRECIOUS, clothes.lanternDress],
  'Reed Circlet': [WORN, clothes.circlet],
  "Warden's Helm": [WORN, clothes.helm],
  'Red Kerchief': [WORN, clothes.kerchief],
  'Harpoon Thrower': [ARMS, weapons.harpoonThrower],
  'Twin Minnows': [ARMS, weapons.twinMinnows],
  "Ansel's Answer": [QUEST, goods.scroll],
  Glowcap: [QUEST, goods.mushroom('frost')],
  'Lamp Prism': [QUEST, goods.prism],
  "Lantern Bride's Gown": [PRECIOUS, [clothes.lanternDress, sparkle(80, 62, 15, 'snow'), sparkle(20, 76, 11, 'snow')]],
  ...Object.fromEntries(
    PET_THINGS.map(({ id, slot, name }) => [
      name,
      [PETS, slot === PetItems.SLOT.OUTFIT ? outfitPhoto(id) : accessoryPhoto(id)],
    ]),
  ),
  ...FINERY_ICONS,
  ...RIDING_ICONS,
  Scarab: [PRECIOUS, goods.carapace],
  'Red Powder': [PRECIOUS, [workbench.heap('ember'), sparkle(70, 30, 15, 'snow')]],
  'Lisent Na': [STUFF, goods.gem('frost')],
  'Lisent Au': [PRECIOUS, [workbench.ingots, sparkle(70, 30, 15, 'lamp')]],
  Venurune: [PRECIOUS, workbench.runeStone('charm', workbench.ring)],
  "Tree's Regards": [QUEST, goods.leaf('ember')],
  "Bell's Toll": [QUEST, goods.bell],
  "Miller's Note": [QUEST, goods.scroll],
});
