import UrlUtils, { feedbackBaseURL } from '../../cloud/UrlUtils';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { withTimeout } from '../../platform/withTimeout';
import { callHelpdesk } from '../helpdesk';

const MAX_IMAGE_BYTES = 2_097_152;
const BRAND_ID = '997753515001';
/** All images have this type after they have been cropped. */
const IMAGE_TYPE = 'image/jpeg';
/** Long enough for a small image on a slow network. The feedback can't be sent in the meantime. */
const UPLOAD_TIMEOUT_MS = 60_000;

const log = (message: string) => ConsoleLog._onConsoleLog('UserFeedbackScreen', message);

/** A screenshot that has been uploaded. `link` is its URL at the helpdesk. */
export interface Screenshot {
  uri: string;
  link: string;
}

interface UploadTarget {
  upload: { headers: object; url: string; token: string };
}

/**
 * Uploads a screenshot to the helpdesk: requests an upload URL, sends the file there, and requests the URL of the
 * uploaded image. Returns undefined if this fails.
 */
export async function uploadScreenshot(uri: string): Promise<Screenshot | undefined> {
  try {
    const size = await FileStore.getSize(uri);
    if (size > MAX_IMAGE_BYTES) return undefined;
    const { upload } = await callHelpdesk<UploadTarget>(feedbackBaseURL + UrlUtils._uploadFeedbackImage(), {
      body: { content_type: IMAGE_TYPE, file_size: String(size) },
    });
    log('received the upload URL for a screenshot');
    const { headers, url, token } = upload;
    const uploadPromise = Iot.appManager.uploadImage(headers, uri, IMAGE_TYPE, url, token);
    if (!(await withTimeout(UPLOAD_TIMEOUT_MS, uploadPromise))) return undefined;
    const link = await callHelpdesk<string>(feedbackBaseURL + UrlUtils._generateImage(), {
      body: { token, brand_id: BRAND_ID },
    });
    log('screenshot uploaded');
    return { uri, link };
  } catch {
    // Don't log the error, because it can contain the upload URL, which gives access to the helpdesk's storage.
    log('uploading a screenshot failed');
    return undefined;
  }
}

const MAX_SCREENSHOTS = 3;

/** Adds a screenshot. If there are already three, it replaces the last one. */
export const addToScreenshots = (
  screenshots: readonly Screenshot[],
  newScreenshot: Screenshot,
): Screenshot[] => [...screenshots.slice(0, MAX_SCREENSHOTS - 1), newScreenshot];

export const canAddScreenshot = (screenshots: readonly Screenshot[]) => screenshots.length < MAX_SCREENSHOTS;
