import { join } from 'node:path';
import { transformFileSync } from '@babel/core';

/** What the toolkit's own compiler makes of the button, as in a build for iPhones. */
function compiledButton(): object {
  const file = join(__dirname, 'SignWithAppleNativeComponent.ts');
  const { code } = transformFileSync(file, { caller: { name: 'metro', platform: 'ios' } as never }) ?? {};
  const button = { __INTERNAL_VIEW_CONFIG: {} };
  const toolkit = { get: () => undefined, ConditionallyIgnoredEventHandlers: (events: object) => events };
  new Function('exports', 'require', code ?? '')(button, () => toolkit);
  return button.__INTERNAL_VIEW_CONFIG;
}

it('tells its outcome by the kind of event that all views have under this name', () => {
  const onClick = { phasedRegistrationNames: { bubbled: 'onClick', captured: 'onClickCapture' } };
  expect(compiledButton()).toMatchObject({ bubblingEventTypes: { topClick: onClick } });
  expect(compiledButton()).not.toHaveProperty('directEventTypes');
});
