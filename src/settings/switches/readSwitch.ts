import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { inTime, PATIENCE } from '../../platform/inTime';
import { fromPlatformForm, type PlatformForm } from '../../platform/native/conventions';

/**
 * Whether a setting of the watch is on. One that the watch has never been given is off, as is any answer but "on" where
 * the watch has several words for it. When the watch doesn't tell, the user hears of it: a page that showed a guess
 * would write it to the watch.
 */
export async function readSwitch(
  answer: Promise<PlatformForm<string[]> | null | undefined>,
  hasWordsForOff = false,
): Promise<boolean | undefined> {
  const [value] = await inTime(PATIENCE, answer).then(
    (setting) => fromPlatformForm(setting ?? null) ?? ['00'],
    () => [],
  );
  if (value === '01') return true;
  if (value === '00' || (value !== undefined && hasWordsForOff)) return false;
  toastShort(Strings('device_gallery_error'));
  return undefined;
}
