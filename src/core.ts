/**
 * The page's last script: starts the renderer, makes the scenes that the client draws with, enters the first state and
 * runs the frames.
 */
import './render/renderer';
import './render/contextLoss';
import './render/scenes';
import './render/onWindowResize';
import './render/debugView';
import './controls/debugRouting';
import './render/frame/frameMeter';
import './render/shaderMaterials';
import { init } from './init';
import { followUnseen, hiddenTick, readWhileHidden, renderFrame } from './render/frame/renderFrame';

/** In milliseconds. Browsers let a page that has long been hidden do so only once a minute. */
const HIDDEN_READ_MS = 1000;

DualClient.bindCore(hiddenTick);
init();
renderFrame();
setInterval(readWhileHidden, HIDDEN_READ_MS);
document.addEventListener('visibilitychange', followUnseen);
