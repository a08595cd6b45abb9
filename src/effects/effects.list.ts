/** Effects, then the scenes that they make in the world. */
import './EffectManager';
import './BulletEffect';
import './ScreenShake';
import '../helpers/views/BossRageScene';
import '../helpers/views/KotdScene';
import '../helpers/views/KotdWatch';
import './arena/KingOfTheDragonWorld';
import './seasons/BossRageFx';
import './escorts/DragonEggModel';
import './escorts/DragonEggFx';
import './escorts/DragonEggWorld';
import './quests/QuestTrail';
import './escorts/courier/EggCourierWorld';
