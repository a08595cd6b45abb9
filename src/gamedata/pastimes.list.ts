/** The models of events, pets, mounts and games of chance. */
import './combat/PvpProfile';
import './arena/Duel';
import './arena/LastManStanding';
import './escorts/DragonEgg';
import './arena/KingOfTheDragon';
import './fair/TugOfWar';
import './fair/RedLight';
import './seasons/BossHunt';
import './seasons/EventState';
import './seasons/SeasonEvent';
import './escorts/EggCourier';
import './pets/Pet';
import './pets/PetEmotes';
import './pets/PetCosmetics';
import './pets/PetItems';
import './pets/PetShop';
import './pets/MountData';
