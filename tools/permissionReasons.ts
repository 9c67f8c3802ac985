import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { WatchSettings } from '../src/device/enumerations';
import { en } from '../src/i18n/en';
import type { TranslationKey, TranslationTable } from '../src/i18n/registers';
import { projectFolder } from './buildApp';

/**
 * Writes what an iPhone's own questions say in each language that `app.json` names. Run it after the texts have changed:
 *
 *     npx tsx tools/permissionReasons.ts
 */
const reasons: Readonly<Record<string, TranslationKey>> = {
  NSBluetoothAlwaysUsageDescription: 'needs_nearby_permission',
  NSCameraUsageDescription: 'needs_camera_permission',
  NSPhotoLibraryUsageDescription: 'permission_photo',
  NSLocationWhenInUseUsageDescription: 'needs_location_permission',
  NSLocationAlwaysAndWhenInUseUsageDescription: 'needs_location_permission',
  NSLocationAlwaysUsageDescription: 'needs_location_permission',
  NSMotionUsageDescription: 'allow_activity_permission',
};

/** In English, `app.json` says more exactly what these are for. */
const notInEnglish: typeof reasons = {
  NSContactsUsageDescription: 'needs_contacts_permission',
  NSHealthShareUsageDescription: 'sync_your_health_apple_detail',
  NSHealthUpdateUsageDescription: 'sync_your_health_apple_detail',
};

/** An iPhone names the Chinese languages by their signs. */
const tables: Readonly<Record<string, string>> = { 'zh-Hans': 'zh-CN', 'zh-Hant': 'zh-HK' };

function tableOf(language: string): TranslationTable {
  const exported = language === 'en' ? { en } : require(`../src/i18n/tables/${tables[language] ?? language}`);
  return Object.values(exported)[0] as TranslationTable;
}

export function reasonsIn(language: string): string {
  const table = tableOf(language);
  const asked = language === 'en' ? reasons : { ...reasons, ...notInEnglish };
  const texts = Object.entries(asked).map(([name, key]) => [
    name,
    table[key].replace('%{s}', WatchSettings.app_name),
  ]);
  return `${JSON.stringify({ ios: Object.fromEntries(texts) }, null, 2)}\n`;
}

/** By language, where its texts stand. */
export const files: Readonly<Record<string, string>> = require('../app.json').expo.locales;

function writeAll(): void {
  for (const [language, file] of Object.entries(files)) {
    mkdirSync(join(projectFolder, file, '..'), { recursive: true });
    writeFileSync(join(projectFolder, file), reasonsIn(language));
  }
}

if (require.main === module) writeAll();
