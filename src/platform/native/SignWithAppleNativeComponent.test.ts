/*
 * Compiles the button's source for iOS, runs the result with fake imports and inspects the view
 * configuration that React Native's compiler has generated from the TypeScript types.
 */
import { join } from 'node:path';
import { transformFileSync } from '@babel/core';

/** Compiles the button with React Native's compiler, as in a build for iPhones. */
function compileButton(): object {
  const file = join(__dirname, 'SignWithAppleNativeComponent.ts');
  const { code } = transformFileSync(file, { caller: { name: 'metro', platform: 'ios' } as never }) ?? {};
  const buttonModule = { __INTERNAL_VIEW_CONFIG: {} };
  // Every `require` in the compiled code gets this object. The event helper returns its argument
  // unchanged, so that events wrapped in it still appear in the configuration.
  const reactNative = { get: () => undefined, ConditionallyIgnoredEventHandlers: (events: object) => events };
  new Function('exports', 'require', code ?? '')(buttonModule, () => reactNative);
  return buttonModule.__INTERNAL_VIEW_CONFIG;
}

it('reports its result as a bubbling event, like the onClick event of all views', () => {
  const onClick = { phasedRegistrationNames: { bubbled: 'onClick', captured: 'onClickCapture' } };
  expect(compileButton()).toMatchObject({ bubblingEventTypes: { topClick: onClick } });
  // A direct event would be registered here instead, and would conflict with the bubbling
  // `onClick` of other views.
  expect(compileButton()).not.toHaveProperty('directEventTypes');
});
