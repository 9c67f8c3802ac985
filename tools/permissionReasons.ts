import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { WatchSettings } from '../src/device/enumerations';
import { en } from '../src/i18n/en';
import type { TranslationKey, TranslationTable } from '../src/i18n/registers';
import { projectFolder } from './buildApp';

/**
 * Writes the texts of the iPhone's permission prompts for each language in `app.json`. Run it after the texts have
 * changed: `npx tsx tools/permissionReasons.ts`
 */
const reasonKeys: Readonly<Record<string, TranslationKey>> = {
  NSBluetoothAlwaysUsageDescription: 'needs_nearby_permission',
  NSCameraUsageDescription: 'needs_camera_permission',
  NSPhotoLibraryUsageDescription: 'permission_photo',
  NSLocationWhenInUseUsageDescription: 'needs_location_permission',
  NSLocationAlwaysAndWhenInUseUsageDescription: 'needs_location_permission',
  NSLocationAlwaysUsageDescription: 'needs_location_permission',
  NSMotionUsageDescription: 'allow_activity_permission',
};

/** Texts for all languages except English, for which `app.json` has more precise ones. */
const nonEnglishReasonKeys: typeof reasonKeys = {
  NSContactsUsageDescription: 'needs_contacts_permission',
  NSHealthShareUsageDescription: 'sync_your_health_apple_detail',
  NSHealthUpdateUsageDescription: 'sync_your_health_apple_detail',
};

/** The names of the tables whose language has another code on an iPhone. */
const translationTableNames: Readonly<Record<string, string>> = { 'zh-Hans': 'zh-CN', 'zh-Hant': 'zh-HK' };

function loadTranslations(language: string): TranslationTable {
  const module =
    language === 'en' ? { en } : require(`../src/i18n/tables/${translationTableNames[language] ?? language}`);
  return Object.values(module)[0] as TranslationTable;
}

export function createPermissionReasons(language: string): string {
  const translations = loadTranslations(language);
  const keys = language === 'en' ? reasonKeys : { ...reasonKeys, ...nonEnglishReasonKeys };
  const texts = Object.entries(keys).map(([name, key]) => [
    name,
    translations[key].replace('%{s}', WatchSettings.app_name),
  ]);
  return `${JSON.stringify({ ios: Object.fromEntries(texts) }, null, 2)}\n`;
}

/** The file with the permission texts of each language. */
export const permissionReasonFiles: Readonly<Record<string, string>> = require('../app.json').expo.locales;

function writePermissionReasonFiles(): void {
  for (const [language, file] of Object.entries(permissionReasonFiles)) {
    mkdirSync(join(projectFolder, file, '..'), { recursive: true });
    writeFileSync(join(projectFolder, file), createPermissionReasons(language));
  }
}

if (require.main === module) writePermissionReasonFiles();
