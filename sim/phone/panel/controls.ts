import type { PanelControl } from '../../panel/panel';

export function createButton(label: string, press: () => unknown): PanelControl {
  return { kind: 'button', label, press };
}

export function createNote(label: string, text: () => string): PanelControl {
  return { kind: 'note', label, text };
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
  current: () => string,
  choose: (option: Option) => unknown,
): PanelControl {
  return { kind: 'choice', label, options, current, choose: (option) => choose(option as Option) };
}
