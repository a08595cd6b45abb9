import type { Object3D } from 'three';

/**
 * Takes a node from its parent without the list that the library makes at each removal. Its last sibling takes its
 * place, and nobody is told.
 */
export function detachQuietly(node: Object3D): void {
  const siblings = node.parent?.children;
  if (!siblings) return;
  const last = siblings.pop()!;
  if (last !== node) siblings[siblings.indexOf(node)] = last;
  node.parent = null;
}
