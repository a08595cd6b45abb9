import type { Vector3 } from 'three';
import { QQ_SCALE_IN } from '../../constants/units';
import type { BinaryReader } from '../../util/BinaryReader';

/** Reads the files' centimetres, and answers metres. */
export function readPosition(file: BinaryReader): Vector3 {
  return file.readVector3().multiplyScalar(QQ_SCALE_IN);
}
