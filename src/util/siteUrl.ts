import { config } from '../config';

/** The address of one of the website's pages or pictures: its path begins with a slash. */
export function siteUrl(path: string): string {
  return (config.siteBase || config.serverBase || location.origin).replace(/\/+$/, '') + path;
}
