import UrlUtils, { feedbackBaseURL } from '../../cloud/UrlUtils';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { withTimeout } from '../../platform/withTimeout';
import { callHelpdesk } from '../helpdesk';

/** In bytes. */
const MAX_IMAGE_BYTES = 2_097_152;
const BRAND_ID = '997753515001';
/** What cropping makes of every picture. */
const IMAGE_TYPE = 'image/jpeg';
/** Enough for a small picture on a slow network. No ticket leaves meanwhile. */
const UPLOAD_TIMEOUT_MS = 60_000;

const log = (message: string) => ConsoleLog._onConsoleLog('UserFeedbackScreen', message);

/** A picture that the helpdesk has. */
export interface Screenshot {
  uri: string;
  link: string;
}

interface UploadTarget {
  upload: { headers: object; url: string; token: string };
}

/** Brings a picture to the helpdesk: it gives a place, takes the file there, and tells the file's address. */
export async function uploadScreenshot(uri: string): Promise<Screenshot | undefined> {
  try {
    const size = await FileStore.size(uri);
    if (size > MAX_IMAGE_BYTES) return undefined;
    const { upload } = await callHelpdesk<UploadTarget>(feedbackBaseURL + UrlUtils._uploadFeedbackImage(), {
      body: { content_type: IMAGE_TYPE, file_size: String(size) },
    });
    log('the helpdesk has a place for a screenshot');
    const { headers, url, token } = upload;
    const uploadPromise = Iot.appManager.uploadImage(headers, uri, IMAGE_TYPE, url, token);
    if (!(await withTimeout(UPLOAD_TIMEOUT_MS, uploadPromise))) return undefined;
    const link = await callHelpdesk<string>(feedbackBaseURL + UrlUtils._generateImage(), {
      body: { token, brand_id: BRAND_ID },
    });
    log('the helpdesk has the screenshot');
    return { uri, link };
  } catch {
    // The error may name the address, which opens the helpdesk's store.
    log('a screenshot did not reach the helpdesk');
    return undefined;
  }
}

const MAX_SCREENSHOTS = 3;

/** A picture beyond the third takes the third one's place. */
export const addToScreenshots = (
  screenshots: readonly Screenshot[],
  newScreenshot: Screenshot,
): Screenshot[] => [...screenshots.slice(0, MAX_SCREENSHOTS - 1), newScreenshot];

export const canAddScreenshot = (screenshots: readonly Screenshot[]) => screenshots.length < MAX_SCREENSHOTS;
