/** The models of events, pets, mounts and games of chance. */
import './arena/Duel';
import './arena/KingOfTheDragon';
import './arena/LastManStanding';
import './combat/PvpProfile';
import './escorts/DragonEgg';
import './escorts/EggCourier';
import './fair/RedLight';
import './fair/TugOfWar';
import './pets/MountData';
import './pets/Pet';
import './pets/PetCosmetics';
import './pets/PetEmotes';
import './pets/PetItems';
import './pets/PetShop';
import './seasons/BossHunt';
import './seasons/EventState';
import './seasons/SeasonEvent';
