/** The map, its editors, clan flags and photo, and sprites in screen space. */
import './gates/TELE_GATES';
import './MapManager';
import '../render/OrthoSprite';
import '../render/DamageRender';
