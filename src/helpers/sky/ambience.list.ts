/** How the world looks and sounds. */
import './WorldEnv';
import './weather/Weather';
import '../../audio/SoundManager';
import '../../audio/SoundEvents';
