import { Strings } from '../../../i18n/lookup';
import { announce } from '../../../platform/announce';
import { inTime, PATIENCE } from '../../../platform/inTime';
import { fromPlatformForm, type PlatformForm } from '../../../platform/native/conventions';

/**
 * Whether a setting of the watch is on. One that the watch has never been given is off. When the watch doesn't
 * tell, the user hears of it: a page that showed a guess would write it to the watch.
 */
export async function readSwitch(
  answer: Promise<PlatformForm<string[]> | null | undefined>,
): Promise<boolean | undefined> {
  const [value] = await inTime(PATIENCE, answer).then(
    (setting) => fromPlatformForm(setting ?? null) ?? ['00'],
    () => [],
  );
  if (value !== '00' && value !== '01') announce(Strings('device_gallery_error'));
  return value === '01' || (value === '00' ? false : undefined);
}
