import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { buildSettings } from '../../platform/buildSettings';
import { phone } from '../../platform/phone';

/** Returns whether the version in the store is newer than the installed one. */
export function _onCompareVersion(storeVersion: string, installedVersion: string): boolean {
  const [storeParts = [], installedParts = []] = [storeVersion, installedVersion].map((version) =>
    version.split('.').map(Number),
  );
  const differingIndex = installedParts.findIndex(
    (part, index) => index < storeParts.length && storeParts[index] !== part,
  );
  return differingIndex < 0
    ? storeParts.length > installedParts.length
    : Number(storeParts[differingIndex]) > Number(installedParts[differingIndex]);
}

/**
 * Requests the version in the App Store. Only needed for iPhones with the published app, because Android's store
 * updates the app itself.
 */
export function _onRequestAppstoreVersion(onVersion: (version: string) => void): void {
  if (phone.os !== 'ios' || buildSettings.cloudVariant !== 'production') return;
  new VmWatchFetchAccess()._onGetAppStoreVersion({ urlPath: buildSettings.storeLookupUrl }, ({ results }) => {
    const version = results?.[0]?.version;
    if (version) onVersion(version);
  });
}
