/** What the scene is drawn with, and the managers of items and skills. */
import './scene/ShaderManager';
import './scene/TextureManager';
import '../loaders/textures/LowTextures';
import '../render/webgpu/switch/WebGPUSwitch';
import '../loaders/textures/prepareLowTextures';
import '../render/webgpu/switch/chooseRenderer';
import './scene/ModelListManager';
import './scene/LightmapManager';
import './scene/MorphAnimManager';
import './ItemDataManager';
import './SkillDataManager';
