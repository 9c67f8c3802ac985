import { createTestNavigation } from '../app/navigation/testing';
import type { LoginInfo } from '../cloud/loginInfo';
import { HomeCore } from './HomeCore';
import type { HomeParts } from './HomeParts';

type Mocked<Part> = {
  [Name in keyof Part]: Part[Name] extends (...args: infer Args) => infer Result
    ? jest.Mock<Result, Args>
    : Part[Name];
};

export type MockedParts = { [Name in keyof HomeParts]: Mocked<HomeParts[Name]> };

function onDemand(create: (name: string) => unknown): object {
  return new Proxy<Record<string, unknown>>(
    {},
    {
      get: (known, name: string) => {
        known[name] ??= create(name);
        return known[name];
      },
    },
  );
}

/** Siblings for a part in a test: whatever it calls of them does nothing and can be looked at. */
export const mockedParts = () => onDemand(() => onDemand(() => jest.fn())) as MockedParts;

export const testLogin: LoginInfo = {
  jwtToken: 'jwt',
  vmtoken: 'vm',
  refreshToken: 'refresh',
  userVO: {
    userId: 7,
    nickName: 'Ada',
    email: '',
    headUrl: '',
    host: 'cloud.test',
    appMqUrl: 'mqtt://cloud.test',
    token: 'push',
    groupId: '1',
    placeId: '2',
    fileUrl: '',
  },
};

/** What a part of the home tab lives by, with somebody signed in. */
export function testHome(navigation = createTestNavigation({ clientId: 'phone' })) {
  const home = new HomeCore(navigation, 'en');
  home.loginInfo = testLogin;
  home.setState({ cardWatch: 'aa:bb' });
  return Object.assign(home, { navigation });
}
