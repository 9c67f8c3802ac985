/*
 * Renders a footer button within a page and taps it, first disabled, then enabled.
 */
import { getScreenText, renderScreen, tap } from '../navigation/screenTesting';
import { FooterButton } from './FooterButton';
import { Page } from './Page';
import { Text } from './Text';

it('reacts to taps only if no required input is missing', async () => {
  jest.useFakeTimers();
  const onPress = jest.fn();
  for (const disabled of [true, false]) {
    // On the second pass, this proves that the tap on the disabled button did nothing.
    expect(onPress).not.toHaveBeenCalled();
    renderScreen(() => (
      <Page footer={<FooterButton text="SAVE" disabled={disabled} onPress={onPress} />}>
        <Text>Name</Text>
      </Page>
    ));
    expect(getScreenText()).toContain('Name | SAVE');
    await tap('SAVE');
  }
  expect(onPress).toHaveBeenCalledTimes(1);
});
