/** The zone manager, then the object classes, each after its base. */
import './ZoneManager';
import './GameObject';
import './ProxyObject';
import './ItemObject';
import './ActorObject';
import './MobObject';
import './NpcObject';
import './CharObject';
import './MyCharacter';
