import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { buildSettings } from '../../platform/buildSettings';
import { phone } from '../../platform/phone';

/** Whether the store has a newer version than this phone. */
export function _onCompareVersion(storeVersion: string, installedVersion: string): boolean {
  const [store = [], installed = []] = [storeVersion, installedVersion].map((version) =>
    version.split('.').map(Number),
  );
  const place = installed.findIndex((part, index) => index < store.length && store[index] !== part);
  return place < 0 ? store.length > installed.length : Number(store[place]) > Number(installed[place]);
}

/** The store's version, for those who got the app from there. Only iPhones ask: Android's store updates by itself. */
export function _onRequestAppstoreVersion(onVersion: (version: string) => void): void {
  if (phone.kind !== 'ios' || buildSettings.cloudVariant !== 'production') return;
  new VmWatchFetchAccess()._onGetAppStoreVersion({ urlPath: buildSettings.storeLookupUrl }, ({ results }) => {
    const version = results?.[0]?.version;
    if (version) onVersion(version);
  });
}
