import { join } from 'node:path';
import { transformFileSync } from '@babel/core';

/** What the toolkit's own compiler makes of the button, as in a build for iPhones. */
function compileButton(): object {
  const file = join(__dirname, 'SignWithAppleNativeComponent.ts');
  const { code } = transformFileSync(file, { caller: { name: 'metro', platform: 'ios' } as never }) ?? {};
  const buttonModule = { __INTERNAL_VIEW_CONFIG: {} };
  const reactNative = { get: () => undefined, ConditionallyIgnoredEventHandlers: (events: object) => events };
  new Function('exports', 'require', code ?? '')(buttonModule, () => reactNative);
  return buttonModule.__INTERNAL_VIEW_CONFIG;
}

it('tells its outcome by the kind of event that all views have under this name', () => {
  const onClick = { phasedRegistrationNames: { bubbled: 'onClick', captured: 'onClickCapture' } };
  expect(compileButton()).toMatchObject({ bubblingEventTypes: { topClick: onClick } });
  expect(compileButton()).not.toHaveProperty('directEventTypes');
});
