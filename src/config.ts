/** What the host's configuration script and the page's hash parameters may set. */
interface Config {
  /** The host's deployment for players: only a few rescue parameters of the address get through. */
  production?: boolean;
  debug?: boolean;
  /** Origin of the data host, where it is not the page's own (the packaged apps). */
  serverBase?: string;
  /** Origin of the website's pages and pictures; else `serverBase`, else the page's own origin. */
  siteBase?: string;
  dataPath?: string;
  buildStamp?: string;
  /** Name of the state to launch instead of the login. */
  state?: string;
  disableNetLog?: boolean;
  disableGomLog?: boolean;
  disableLuaLog?: boolean;
  disableQsdLog?: boolean;
  fullPacketData?: boolean;
  reconnectGraceMs?: number;
  nativeTcp?: boolean;
  nativeDataCache?: boolean;
  dataCacheLimitMb?: number;
  nocache?: boolean;
  clearcache?: boolean;
  lowspec?: boolean;
  textureQuality?: string;
  webgl?: boolean;
  webgpu?: boolean;
  noeffects?: boolean;
  lmonly?: boolean;
  /** Any further key that a developer puts into the page's address. */
  [key: string]: unknown;
}

/** The page's one configuration record; empty where no host has set one, as in tests. */
export const config: Config = ((globalThis as { config?: Config }).config ??= {});
