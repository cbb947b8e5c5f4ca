/** What a browser's user agent text tells about it. Several brands name each other, so the order of words and letter case count. */

const isWindowsPhone = (agent: string) => agent.includes('IEMobile');

export const isAndroid = (agent: string): boolean =>
  !isWindowsPhone(agent) && /Android\s+[\d.]+|Silk-Accelerated/.test(agent) && /WebKit\/[\d.]+/.test(agent);

export const isIOS = (agent: string): boolean => !isWindowsPhone(agent) && /(iPad.*OS|iPhone OS)\s[\d_]+/.test(agent);

/** Major and minor number as a decimal: 14.3 for "OS 14_3_1". */
export function iOSVersion(agent: string): number | undefined {
  const [, major, minor] = /OS (\d+)_(\d+)/.exec(agent) ?? [];
  return major ? Number(`${major}.${minor}`) : undefined;
}

/** As written: "4.0.4". */
export const androidVersion = (agent: string): string => /android.([\d.]+)/i.exec(agent)?.[1] ?? '';

export const isKindleFire = (agent: string): boolean => /Kindle|KFOT|KFTT|KFSOW|KFTHW|KFAPW/.test(agent);

export const isFirefox = (agent: string): boolean => /firefox/i.test(agent);

/** Also for the browsers that are built on it. */
export function chromeVersion(agent: string): number | undefined {
  const version = /chrom(?:e|ium)\/(\d+)\./i.exec(agent)?.[1];
  return version === undefined ? undefined : Number(version);
}

/** The browser that came with old Androids, and any on Android that names no Chrome. */
export function isAndroidNative(agent: string): boolean {
  const version = chromeVersion(agent);
  const hasStockWords = /^(?=.*mozilla\/5\.0)(?=.*applewebkit)(?=.*version)/i.test(agent);
  return /android/i.test(agent) && (version === undefined || (hasStockWords && version < 50));
}

/** `vendor` is the navigator's, where that may count as well. */
export const isSafari = (agent: string, vendor = ''): boolean =>
  (vendor.includes('Apple') && !agent.includes('CriOS')) || /Version\/[\d.]+.*Safari/.test(agent);

export const isSafariDesktop = (agent: string, vendor?: string): boolean => isSafari(agent, vendor) && !/mobile/i.test(agent);

export const isSafariMobile = (agent: string, vendor?: string): boolean =>
  isSafari(agent, vendor) && /mobile|iPad|iPhone|iPod/i.test(agent);

export const isIOSChrome = (agent: string, vendor?: string): boolean => !isSafari(agent, vendor) && agent.includes('CriOS');
