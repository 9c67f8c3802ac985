/*
 * Runs a complete cloud inside the test process and drives it with simulated phones. A TestCloud
 * owns a temporary folder, the running server and the clock; each TestPhone sends its requests
 * through the app of that cloud and keeps the tokens from its last successful login for later
 * requests. A phone has to register before it can log in with a password, and a test should end
 * with stop, which removes the folder. The environment module is imported for its side effects and
 * comes first, so it is evaluated before the others.
 */
import '../environment';
import { constants, createPublicKey, publicEncrypt, randomUUID } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { InjectOptions } from 'fastify';
import { encryptPersonalValue } from '../ciphers/personalData';
import { createLoginSignature } from '../ciphers/signatures';
import { keys } from '../keys';
import type { ResponseBody } from '../responses';
import { createCloud, type RunningCloud } from '../server';
import type { Tokens } from '../sessions';

export const DAY_MS = 24 * 60 * 60 * 1000;
export const PASSWORD = 'Correct4Horse';

/** A cloud with its own folder, and with a clock that the test controls. */
export class TestCloud {
  private constructor(
    readonly dataFolder: string,
    private runningCloud: RunningCloud,
    readonly clock: { time: number },
  ) {}

  static async start({ withDemoAccount = false } = {}): Promise<TestCloud> {
    const folder = mkdtempSync(join(tmpdir(), 'cloud-'));
    // The clock is an object so that the cloud and the test share it: the cloud reads clock.time
    // at each call of now, and a test moves time by assigning to it, for example by adding DAY_MS.
    const clock = { time: Date.parse('2026-03-10T12:00:00Z') };
    const options = { dataFolder: folder, now: () => clock.time, withDemoAccount };
    return new TestCloud(folder, await createCloud(options), clock);
  }

  /**
   * This is a getter because restart replaces the running cloud. Phones that look up the app for
   * each request therefore reach the new one, whereas a saved reference would still point to the
   * closed one.
   */
  get app() {
    return this.runningCloud.app;
  }

  get cloud() {
    return this.runningCloud.cloud;
  }

  async restart(): Promise<void> {
    // The old cloud must be closed before a second one opens the same folder. The folder and clock
    // carry over, so tests can check what survives a restart.
    await this.runningCloud.close();
    this.runningCloud = await createCloud({ dataFolder: this.dataFolder, now: () => this.clock.time });
  }

  async stop(): Promise<void> {
    // Closing comes first, so that the folder isn't deleted while the cloud is still using it.
    await this.runningCloud.close();
    rmSync(this.dataFolder, { recursive: true });
  }

  /** Returns a phone whose user has just registered and logged in. */
  async createLoggedInPhone(email: string): Promise<TestPhone> {
    const phone = new TestPhone(this, `phone of ${email}`);
    await phone.register(email);
    await phone.logIn(email);
    return phone;
  }
}

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

export interface TestResponse<Data> extends ResponseBody {
  data: Data;
}

export function encryptPassword(password: string): string {
  // The public key is derived from the cloud's private key, so the two always match. This padding
  // contains random bytes, so encrypting the same password twice gives different results.
  const key = createPublicKey(keys.passwordPrivateKey);
  return publicEncrypt({ key, padding: constants.RSA_PKCS1_PADDING }, Buffer.from(password)).toString(
    'base64',
  );
}

/** A phone that sends the same requests as the app. */
export class TestPhone {
  tokens: Tokens = { jwtToken: '', vmtoken: '', refreshToken: '' };
  userId = 0;

  constructor(
    private readonly testCloud: TestCloud,
    readonly clientId: string,
  ) {}

  async sendRequest<Data = unknown>(
    method: Method,
    url: string,
    body?: InjectOptions['payload'],
    headers: Record<string, string> = {},
  ): Promise<TestResponse<Data>> {
    // Fastify's inject handles the request without a network connection. The caller's headers are
    // spread last, so they can replace any of the defaults.
    const response = await this.testCloud.app.inject({
      method,
      url,
      payload: body,
      headers: {
        'x-vm-requestid': randomUUID(),
        'x-vm-keyid': keys.id,
        'x-vm-clientid': this.clientId,
        'x-jwttoken': this.tokens.jwtToken,
        'x-vm-jwttoken': this.tokens.vmtoken,
        ...headers,
      },
    });
    return response.json();
  }

  async register(email: string): Promise<TestResponse<unknown>> {
    const user = encryptPersonalValue(email);
    await this.sendRequest('POST', '/vm/v4/watch/user/verificationCode', { user });
    // The code is read directly from the stored mails, so the request for it has to finish first.
    const code = this.testCloud.cloud.mails.findLatestMail(email, 'code')?.secret;
    return this.sendRequest('POST', '/vm/v4/watch/user/regular/register', {
      user,
      code,
      password: encryptPassword(PASSWORD),
      encryptType: 'RSA',
    });
  }

  logIn(email: string, password = PASSWORD, headers: Record<string, string> = {}) {
    const user = encryptPersonalValue(email);
    return this.sendLoginRequest(
      { user, password: encryptPassword(password), type: 'email', encryptType: 'RSA' },
      headers,
    );
  }

  /** Logs in with a token from Google or Apple. */
  logInWithIdentity(type: string, token: string) {
    return this.sendLoginRequest({ third_token: token, type });
  }

  private async sendLoginRequest(fields: Record<string, string>, headers: Record<string, string> = {}) {
    // The same string goes into the time-stamp header and the signature. It comes from the test's
    // clock, so it agrees with the cloud's time even after a test has moved it.
    const timeStamp = String(this.testCloud.clock.time);
    const response = await this.sendRequest<Tokens & { userVO: Record<string, string | number> }>(
      'POST',
      '/vm/v4/watch/user/regular/login',
      new URLSearchParams({ ...fields, encryptInfo: 'AES' }).toString(),
      {
        'content-type': 'application/x-www-form-urlencoded',
        'phone-model': 'Test phone',
        'time-stamp': timeStamp,
        'x-vm-signature': createLoginSignature(keys.id, keys.secret, timeStamp),
        ...headers,
      },
    );
    // A failed login leaves the earlier tokens and user ID in place, and the response is returned
    // either way, so tests can examine failures.
    if (response.code === 2000) {
      this.tokens = response.data;
      this.userId = Number(response.data.userVO.userId);
    }
    return response;
  }

  /**
   * Replaces the default x-vm-jwttoken header, which holds vmtoken, with jwtToken for this
   * request.
   */
  addWatch(mac: string) {
    return this.sendRequest(
      'POST',
      '/vm/v4/watch/user/device/add',
      { mac, pid: '2195045234', color: '01' },
      { 'x-vm-jwttoken': this.tokens.jwtToken },
    );
  }
}
