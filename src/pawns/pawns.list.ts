/** The pawns, then what avatars wear. */
import './Pawn';
import './SkelAnimPawn';
