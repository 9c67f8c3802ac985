import { buildSettings } from '../../platform/buildSettings';
import { cloudAddress } from '../../platform/cloudAddress';

/** Outside pages come over https. A build for the local cloud gets its pages from there, too. */
export function mayOpen(url: string): boolean {
  const { websiteHost, supportHost } = buildSettings;
  return ['https:/', ...[websiteHost, supportHost].map(cloudAddress)].some((root) =>
    url.startsWith(`${root}/`),
  );
}
