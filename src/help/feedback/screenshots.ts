import UrlUtils, { feedbackBaseURL } from '../../cloud/UrlUtils';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { withTimeout } from '../../platform/withTimeout';
import { askHelpdesk } from '../helpdesk';

/** In bytes. */
const LARGEST = 2_097_152;
const BRAND = '997753515001';
/** What cropping makes of every picture. */
const PICTURE_TYPE = 'image/jpeg';
/** Enough for a small picture on a slow network. No ticket leaves meanwhile. */
const LONGEST_UPLOAD_MS = 60_000;

const log = (message: string) => ConsoleLog._onConsoleLog('UserFeedbackScreen', message);

/** A picture that the helpdesk has. */
export interface Screenshot {
  uri: string;
  link: string;
}

interface Slot {
  upload: { headers: object; url: string; token: string };
}

/** Brings a picture to the helpdesk: it gives a place, takes the file there, and tells the file's address. */
export async function storeScreenshot(uri: string): Promise<Screenshot | undefined> {
  try {
    const size = await FileStore.size(uri);
    if (size > LARGEST) return undefined;
    const { upload } = await askHelpdesk<Slot>(feedbackBaseURL + UrlUtils._uploadFeedbackImage(), {
      body: { content_type: PICTURE_TYPE, file_size: String(size) },
    });
    log('the helpdesk has a place for a screenshot');
    const { headers, url, token } = upload;
    const transfer = Iot.appManager.uploadImage(headers, uri, PICTURE_TYPE, url, token);
    if (!(await withTimeout(LONGEST_UPLOAD_MS, transfer))) return undefined;
    const link = await askHelpdesk<string>(feedbackBaseURL + UrlUtils._generateImage(), {
      body: { token, brand_id: BRAND },
    });
    log('the helpdesk has the screenshot');
    return { uri, link };
  } catch {
    // The error may name the address, which opens the helpdesk's store.
    log('a screenshot did not reach the helpdesk');
    return undefined;
  }
}

const MOST = 3;

/** A picture beyond the third takes the third one's place. */
export const withScreenshot = (screenshots: readonly Screenshot[], added: Screenshot): Screenshot[] => [
  ...screenshots.slice(0, MOST - 1),
  added,
];

export const hasRoom = (screenshots: readonly Screenshot[]) => screenshots.length < MOST;
