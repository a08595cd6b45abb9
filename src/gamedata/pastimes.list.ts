/** The models of events, pets, mounts and games of chance. */
import './combat/PvpProfile';
