/** The state machine, then the states, each of which registers itself. */
import './StateManager';
import './developer/TestState';
import './login/LoginState';
import './developer/GameTestState';
import './pregame/PreGameState';
import './game/GameState';
import './developer/ParticleTestState';
import './developer/MovGenState';
import './developer/EmptyState';
