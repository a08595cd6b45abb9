declare global {
  /** The phone bridge of the packaged app, with the native plugins that it registers; absent in a browser. */
  var TorvBridge: { readonly Plugins?: Readonly<Record<string, unknown>> } | undefined;
}

/** The native plugin of that name, looked up anew at each call; none when it lacks one of the operations. */
export function phonePlugin<T extends object>(name: string, ...operations: (keyof T & string)[]): T | undefined {
  const plugin = globalThis.TorvBridge?.Plugins?.[name] as T | undefined;
  return plugin && operations.every((operation) => typeof plugin[operation] === 'function') ? plugin : undefined;
}
