import type { CameraSpecs } from '#src/loaders/models/CameraSpecs';
import { ByteWriter } from '../ByteWriter';

const MATRICES = 2 * 16;

/** Encodes a fixed camera (QCA). Its two matrices stay empty: nobody reads them. */
export function encodeCamera(specs: Omit<CameraSpecs, 'applyToCamera'>): Uint8Array<ArrayBuffer> {
  const { projectionType, fieldOfView, aspectRatio, nearPlane, farPlane, eye, center, up } = specs;
  const out = new ByteWriter()
    .text('QCA0001')
    .u32(projectionType)
    .zeros(4 * MATRICES);
  out.f32(fieldOfView, aspectRatio, nearPlane, farPlane).position(eye).position(center);
  return out.f32(up.x, up.y, up.z).toBytes();
}
