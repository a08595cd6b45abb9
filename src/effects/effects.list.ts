/** Effects, then the scenes that they make in the world. */
import './EffectManager';
import './BulletEffect';
import './ScreenShake';
import './seasons/BossRageFx';
import './quests/QuestTrail';
