import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { EventPayloads } from '../../platform/eventPayloads';
import { phone } from '../../platform/phone';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices, LogoutReason } from '../HomeServices';
import { tryParseJson } from './tryParseJson';

interface LoginEventValue {
  intent?: string;
  /** State of the push connection. 0 means connected. */
  status?: number | string;
}

const navigationIntents = ['Navigation/NAVIGATE', 'Navigation/JUMP_TO', 'Navigation/POP', 'Navigation/BACK'];

/** Reasons to log the user out, by the tag of the push message. */
const logoutReasonsByTag = new Map<string | undefined, LogoutReason>([
  ['remote_login', { loginOut: true }],
  ['change_password', { psdOut: true }],
]);

/** Tokens are registered at most this often, because the push service may report several new ones in a row. */
const MIN_PUSH_TOKEN_INTERVAL_MS = 2000;

/** Handles the login events and push messages that can end the session. */
export class SessionEventHandler {
  private mqttStatus: number | string | undefined = '0';

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'sessionMonitor'>,
  ) {}

  onLoginEvent(value: string): void {
    const { intent = '', status } = tryParseJson<LoginEventValue>(value) ?? {};
    const { sessionMonitor } = this.services;
    if (intent === 'REPEAT_LOGIN') sessionMonitor._onLogoutFuc({ loginOut: true });
    if (intent === 'MQTT_STATUS') {
      this.homeScreen.log(`state of the push connection: ${status}`);
      this.mqttStatus = status;
    }
    // While the push connection is down, this phone isn't notified of a login on another phone. Check it on every
    // screen change instead.
    if (navigationIntents.includes(intent) && Number(this.mqttStatus) !== 0)
      sessionMonitor._onCheckClientIdIsNew();
  }

  onPushEvent(category: EventPayloads['UmpushEvent']['category'], message: string): void {
    if (category === 'INIT_TOKEN') this.onPushToken(message);
    if (category === 'NOTIFY_MSG') this.onPushMessage(message);
  }

  private onPushToken(deviceToken: string): void {
    const { loginInfo } = this.homeScreen;
    if (!loginInfo || !TouchFilter.filter(MIN_PUSH_TOKEN_INTERVAL_MS, 'push token')) return;
    this.services.sessionMonitor._onDevicePush(loginInfo.userVO.userId, deviceToken);
  }

  private onPushMessage(messageJson: string): void {
    const message = tryParseJson<{ tag?: string; custom?: string }>(messageJson);
    const payload = phone.os === 'ios' ? message : tryParseJson<{ tag?: string }>(message?.custom ?? '');
    const reason = logoutReasonsByTag.get(payload?.tag);
    if (reason) this.services.sessionMonitor._onLogoutFuc(reason);
  }
}
