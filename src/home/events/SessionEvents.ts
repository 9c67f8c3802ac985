import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { EventPayloads } from '../../platform/eventPayloads';
import { phone } from '../../platform/phone';
import type { HomeCore } from '../HomeCore';
import type { HomeParts, SessionEnd } from '../HomeParts';
import { parseJson } from './parseJson';

interface LoginNotice {
  intent?: string;
  /** 0 while the push link is up. */
  status?: number | string;
}

const navigationIntents = ['Navigation/NAVIGATE', 'Navigation/JUMP_TO', 'Navigation/POP', 'Navigation/BACK'];

/** By the tag of a pushed message. */
const sessionEnds = new Map<string | undefined, SessionEnd>([
  ['remote_login', { loginOut: true }],
  ['change_password', { psdOut: true }],
]);

/** The push service may report a new token for this phone several times in a row. */
const PUSH_TOKEN_INTERVAL = 2000;

/** Hears whether the session goes on. */
export class SessionEvents {
  private mqttStatus: number | string | undefined = '0';

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'session'>,
  ) {}

  onLoginEvent(value: string): void {
    const { intent = '', status } = parseJson<LoginNotice>(value) ?? {};
    const { session } = this.parts;
    if (intent === 'REPEAT_LOGIN') session._onLogoutFuc({ loginOut: true });
    if (intent === 'MQTT_STATUS') {
      this.home.log(`the push link's state: ${status}`);
      this.mqttStatus = status;
    }
    // Nobody can tell this phone of a login elsewhere while the push link is down, so it asks.
    if (navigationIntents.includes(intent) && Number(this.mqttStatus) !== 0) session._onCheckClientIdIsNew();
  }

  onPushEvent(category: EventPayloads['UmpushEvent']['category'], message: string): void {
    if (category === 'INIT_TOKEN') this.onPushToken(message);
    if (category === 'NOTIFY_MSG') this.onPushMessage(message);
  }

  private onPushToken(deviceToken: string): void {
    const { loginInfo } = this.home;
    if (!loginInfo || !TouchFilter.filter(PUSH_TOKEN_INTERVAL)) return;
    this.parts.session._onDevicePush(loginInfo.userVO.userId, deviceToken);
  }

  private onPushMessage(text: string): void {
    const message = parseJson<{ tag?: string; custom?: string }>(text);
    const content = phone.kind === 'ios' ? message : parseJson<{ tag?: string }>(message?.custom ?? '');
    const reason = sessionEnds.get(content?.tag);
    if (reason) this.parts.session._onLogoutFuc(reason);
  }
}
