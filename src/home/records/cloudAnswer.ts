import type { CloudResponse } from '../../cloud/http';

const STORED = 2000;

/** Whether the cloud took what it was sent. Some refusals reach the success callback, too. */
export function isStored(
  send: (onReply: (reply: CloudResponse) => void, onFailure: () => void) => void,
): Promise<boolean> {
  return new Promise((resolve) =>
    send(
      ({ code }) => resolve(code === STORED),
      () => resolve(false),
    ),
  );
}
