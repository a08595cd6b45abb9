/** Effects, then the scenes that they make in the world. */
import './EffectManager';
import './BulletEffect';
import './ScreenShake';
import '../helpers/views/BossRageScene';
import './seasons/BossRageFx';
import './escorts/DragonEggModel';
import './escorts/DragonEggFx';
import './escorts/DragonEggWorld';
import './quests/QuestTrail';
import './escorts/courier/EggCourierWorld';
