/*
 * Checks which QR code texts yield a watch and which are rejected.
 */
import { parseWatchCode } from './watchCode';

const MAC = 'C4DE7F10A2B1';
const first = { mac: MAC, pid: '2195045234', color: '01' };
const second = { ...first, pid: '888612945' };

// The hexadecimal product ID 82d5bb72 is 2195045234 in decimal. Additional fields at the end are
// accepted after a second question mark, but six fields after a single one are too many.
it.each([
  [`https://w.example/a?m=${MAC}&p=82d5bb72&t=x&c=01`, first],
  [`https://w.example/a?m=${MAC}&p=34F72851&t=x&c=01`, second],
  [`anything?v=1&m=${MAC}&p=82d5bb72&t=x&c=01`, first],
  [`?from=shop?m=${MAC}&p=82d5bb72&t=x&c=01&z=9`, first],
  [`?v=1&m=${MAC}&p=82d5bb72&t=x&c=01&z=9`, undefined],
  [`?from=shop?m=${MAC}&p=82d5bb72&t=x`, undefined],
  [`m=${MAC}&p=82d5bb72&t=x&c=01`, undefined],
  [`?a?b?m=${MAC}&p=82d5bb72&t=x&c=01`, undefined],
  [`?a?m=${MAC}&p=82d5bb72&t=x&c=01?b`, undefined],
  [`?m=${MAC}0&p=82d5bb72&t=x&c=01`, undefined],
  [`?m=${MAC.slice(1)}&p=82d5bb72&t=x&c=01`, undefined],
  ['?m=C4DE7F10A2BX&p=82d5bb72&t=x&c=01', undefined],
  ['?m=000000000000&p=82d5bb72&t=x&c=01', undefined],
  [`?m=${MAC}&p=82d5bb73&t=x&c=01`, undefined],
  ['', undefined],
])('reads the watch from the QR code "%s"', (text, watch) => {
  expect(parseWatchCode(text)).toEqual(watch);
});
