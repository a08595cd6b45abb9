import { GameObject } from './GameObject';

/** Stands in for an object that is out of sight, at the place where it was last heard of. */
export class ProxyObject extends GameObject {
  constructor() {
    super('proxy');
  }
}

declare global {
  var ProxyObject: typeof import('./ProxyObject').ProxyObject;
}
globalThis.ProxyObject = ProxyObject;
