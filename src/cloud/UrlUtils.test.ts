/*
 * Compares finished paths with their expected text, to show where values are encoded and where
 * they stay as they are.
 */
import UrlUtils from './UrlUtils';

test.each([
  [UrlUtils._getproductInfo(''), '/vm/v4/watch/product'],
  [UrlUtils._getproductInfo('2024-01-01'), '/vm/v4/watch/product?updateTime=2024-01-01'],
  [UrlUtils._getDialDetail('../owned?pid=1'), '/vm/v4/watch/user/dial/..%2Fowned%3Fpid%3D1'],
  [
    UrlUtils._checkQrcode('aa:bb', '7', 'a+b=', '9'),
    '/vm/v4/watch/device/qrCodeSign?mac=aa:bb&pid=7&signature=a+b=&userId=9',
  ],
])('%s', (path, expected) => {
  expect(path).toBe(expected);
});

test("a code from outside can't add a parameter to the request to Strava", () => {
  // The `&` and `=` in the code become `%26` and `%3D`, so they remain part of its value.
  const address = new URL(UrlUtils._getStravaAccessToken('1', 's', 'x&grant_type=refresh_token'));
  expect(address.searchParams.getAll('grant_type')).toEqual(['authorization_code']);
});
