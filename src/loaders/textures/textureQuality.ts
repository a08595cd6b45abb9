import { config } from '../../config';
import { isAppleMobile } from '../../render/isAppleMobile';

/** How many of a texture's largest levels each tier leaves out. */
export const QUALITY_MIP_SKIP = { high: 0, medium: 1, low: 2 } as const;

type Tier = keyof typeof QUALITY_MIP_SKIP;

const SMALL_MEMORY_GB = 2;
const FEW_CORES = 2;
const SMALL_TEXTURE = 4095;

let detectedTier: Tier | undefined;

/** How many of its largest levels a texture loses that is read now. */
export function qualityMipSkip(): number {
  const forced = forcedTier();
  if (forced) return QUALITY_MIP_SKIP[forced];
  if (!globalThis.Settings) return 0;
  const chosen = Settings.get('textureQuality');
  return QUALITY_MIP_SKIP[chosen === 'auto' ? detectQualityTier() : chosen] ?? 0;
}

function forcedTier(): Tier | undefined {
  if (config.lowspec) return 'low';
  const { textureQuality = '' } = config;
  return Object.hasOwn(QUALITY_MIP_SKIP, textureQuality) ? (textureQuality as Tier) : undefined;
}

/**
 * What the `auto` setting stands for: the low tier on every device. The log tells what the device alone would get.
 * Ask only once the renderer is there.
 */
export function detectQualityTier(): Tier {
  if (detectedTier) return detectedTier;
  detectedTier = 'low';
  const apple = isAppleMobile();
  const decodes = globalThis.renderer !== undefined && !renderer.supportsCompressedTextureS3TC();
  const { deviceMemory = 0 } = navigator as { deviceMemory?: number };
  const cores = navigator.hardwareConcurrency || 0;
  const maxTexture = maxTextureSize();
  const isAtMost = (value: number, limit: number) => value > 0 && value <= limit;

  let deviceTier: Tier = decodes ? 'medium' : 'high';
  const small = isAtMost(deviceMemory, SMALL_MEMORY_GB) || isAtMost(cores, FEW_CORES);
  if (apple || small || isAtMost(maxTexture, SMALL_TEXTURE)) deviceTier = 'low';
  console.info(
    `[textures] auto quality: ${detectedTier} (this device alone would get ${deviceTier})` +
      ` (apple: ${apple ? 'yes' : 'no'}, s3tc: ${decodes ? 'no' : 'yes'}, memory: ${deviceMemory || '?'}GB,` +
      ` cores: ${cores || '?'}, maxTexture: ${maxTexture || '?'})`,
  );
  return detectedTier;
}

/** 0 where nobody can tell. */
function maxTextureSize(): number {
  try {
    const context = globalThis.renderer?.getContext?.();
    return context?.getParameter(context.MAX_TEXTURE_SIZE) || 0;
  } catch {
    return 0;
  }
}
