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
import { hiddenTick, renderFrame } from './render/frame/renderFrame';

DualClient.bindCore(hiddenTick);
init();
renderFrame();
