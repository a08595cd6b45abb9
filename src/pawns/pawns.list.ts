/** The pawns, then what avatars wear. */
import './Pawn';
import './ItemPawn';
import './SkelAnimPawn';
import './npc/NpcPawn';
import './avatar/CharPawn';
import '../helpers/looks/looks.list';
