/*
 * Runs `maskSecrets` on short sample lines with an exact expected result, and on very long lines
 * with a time limit.
 */
import { maskSecrets } from './maskSecrets';

// A field keeps its name, and its value becomes `***` together with any quotes. The value of
// `code` depends on its length: 2000 has four characters and stays, while 123456 has six and is
// masked.
it.each([
  [
    '{"code":2000,"data":{"jwtToken":"abc.def","refreshToken":"x y"}}',
    '{"code":2000,"data":{"jwtToken":***,"refreshToken":***}}',
  ],
  [
    '{"body":"{\\"password\\":\\"s3cret, yes\\",\\"type\\":1}"}',
    '{"body":"{\\"password\\":***,\\"type\\":1}"}',
  ],
  ['user=ab%20c&type=email&password=pw%3D&code=123456', 'user=***&type=email&password=***&code=***'],
  [
    'GET /oauth/token?client_id=7&client_secret=ff&code=a1b2c3d4',
    'GET /oauth/token?client_id=7&client_secret=***&code=***',
  ],
  [
    '{"X-VM-Signature":"TWFu==","X-VM-KeyId":"12","X-VM-RequestId":"r"}',
    '{"X-VM-Signature":***,"X-VM-KeyId":***,"X-VM-RequestId":"r"}',
  ],
  ['{"nickName":"Zoë \\"Z\\"","height":170.5,"userId":12}', '{"nickName":***,"height":***,"userId":12}'],
  ['{"cycleStartDate":"1767571200","period":5,"pid":"7"}', '{"cycleStartDate":***,"period":***,"pid":"7"}'],
  ['track [{"latitude":1.5,"longitude":2},{"latitude":1.6,"longitude":2}] sent', 'track [2 points] sent'],
  [
    '{"exercisePlan":{"step":8000,"heat":"<450>"},"stravaCode":"a1b2","unitTime":0}',
    '{"exercisePlan":{"step":***,"heat":***},"stravaCode":***,"unitTime":0}',
  ],
  ['Navigation/POP:Home', 'Navigation/POP:Home'],
])('masks private values in %s', (line, maskedLine) => {
  expect(maskSecrets(line)).toBe(maskedLine);
});

// These lines have about 300,000 characters and repeat a piece at which a pattern can start again
// and again. If each start scanned the rest of the line, the time would grow with the square of
// the length.
it.each([
  ['a very long word', 'token'.repeat(60_000)],
  ['a very long list of positions', '[{"latitude":1,'.repeat(20_000)],
  ['many names without a value', 'password '.repeat(30_000)],
  ['many opening quotes', 'a="'.repeat(100_000)],
  ['many backslashes', `user${'\\'.repeat(300_000)}`],
])('masks secrets in linear time: %s', (_, line) => {
  const start = performance.now();
  maskSecrets(line);
  expect(performance.now() - start).toBeLessThan(1000);
});
