import type { SessionTokens } from './loginInfo';

/** Stands here until the cloud's whole interface does. */
export class VmWatchFetchAccess {
  _onRefreshToken(
    _params: SessionTokens & { clientId: string },
    _onSuccess: (reply: { code: number; data: SessionTokens }) => void,
    onFailure: (failure: { code: unknown; message: string }) => void,
  ): void {
    onFailure({ code: undefined, message: 'There is no cloud yet.' });
  }
}
