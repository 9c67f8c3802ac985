import type { PanelControl } from '../../panel/panel';

export function createButton(label: string, onPress: () => unknown): PanelControl {
  return { kind: 'button', label, press: onPress };
}

export function createNote(label: string, getText: () => string): PanelControl {
  return { kind: 'note', label, text: getText };
}

export function createOnOffChoice(
  label: string,
  isOn: () => boolean,
  onChange: (isOn: boolean) => unknown,
): PanelControl {
  return {
    kind: 'choice',
    label,
    options: ['on', 'off'],
    current: () => (isOn() ? 'on' : 'off'),
    choose: (option) => onChange(option === 'on'),
  };
}

/** Creates a choice. Its current value may not be one of the options, and is empty if there is none. */
export function createChoice<Option extends string>(
  label: string,
  options: readonly Option[],
  getSelectedOption: () => string,
  onChange: (option: Option) => unknown,
): PanelControl {
  return {
    kind: 'choice',
    label,
    options,
    current: getSelectedOption,
    choose: (option) => onChange(option as Option),
  };
}
