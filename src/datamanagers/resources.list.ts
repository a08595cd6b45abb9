/** What the scene is drawn with, and the managers of items and skills. */
import './ShaderManager';
import './TextureManager';
import '../loaders/textures/LowTextures';
import '../render/webgpu/switch/WebGPUSwitch';
import '../loaders/textures/prepareLowTextures';
import '../render/webgpu/switch/chooseRenderer';
import './ModelListManager';
import './LightmapManager';
import './MorphAnimManager';
import './ItemDataManager';
import './SkillDataManager';
