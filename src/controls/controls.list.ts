/** Input, and the camera controls. */
import './InputManager';
import './OrbitControls';
import './FlyControls';
import './FreeFlyControls';
