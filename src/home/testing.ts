import { createTestNavigation } from '../app/navigation/testing';
import type { LoginInfo } from '../cloud/loginInfo';
import { HomeScreenBase } from './HomeScreenBase';
import type { HomeServices } from './HomeServices';

type MockedMembers<Service> = {
  [Name in keyof Service]: Service[Name] extends (...args: infer Args) => infer Result
    ? jest.Mock<Result, Args>
    : Service[Name];
};

export type MockedServices = { [Name in keyof HomeServices]: MockedMembers<HomeServices[Name]> };

/** Returns an object whose members are created when they are first used. */
function createLazyObject(createMember: (name: string) => unknown): object {
  return new Proxy<Record<string, unknown>>(
    {},
    {
      get: (members, name: string) => {
        members[name] ??= createMember(name);
        return members[name];
      },
    },
  );
}

/** Creates mocks of the home tab's services. Their methods do nothing, and tests can check the calls. */
export const createMockServices = () =>
  createLazyObject(() => createLazyObject(() => jest.fn())) as MockedServices;

export const testLoginInfo: LoginInfo = {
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

/** Creates the home screen that a service needs, with a logged-in user. */
export function createTestHomeScreen(navigation = createTestNavigation({ clientId: 'phone' })) {
  const homeScreen = new HomeScreenBase(navigation, 'en');
  homeScreen.loginInfo = testLoginInfo;
  homeScreen.setState({ cardWatchMac: 'aa:bb' });
  return Object.assign(homeScreen, { navigation });
}

/**
 * Creates a record as a hexadecimal string, in the format of the watch. Each number has 4 bytes, unless another length
 * is given.
 */
export function createHexRecord(...fields: [value: number, bytes?: 1 | 2 | 4][]): string {
  return fields
    .map(([value, bytes = 4]) => {
      const field = Buffer.alloc(4);
      field.writeUInt32LE(value);
      return field.toString('hex', 0, bytes);
    })
    .join('');
}
