/** The map, its editors, clan flags and photo, and sprites in screen space. */
import './gates/TELE_GATES';
import './chunk/StaticBatch';
import './MapManager';
import './editors/editors';
import './flags/ClanPhoto';
import './flags/ClanFlags';
import '../render/sprites/OrthoSprite';
import '../render/sprites/DamageRender';
