/** The state machine, then the states, each of which registers itself. */
import './StateManager';
import './EmptyState';
import './MovGenState';
import './login/LoginState';
import './pregame/PreGameState';
import './game/GameState';
