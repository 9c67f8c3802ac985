/**
 * The panel beside the phone: buttons for what happens around an app, such as a key of the phone or a
 * message that reaches the watch. Each simulated part adds a section; the page around the phone draws
 * them (see public/phone.html), and browser journeys press them by their names.
 */
export type PanelControl =
  | { kind: 'button'; label: string; press: () => unknown }
  | {
      kind: 'choice';
      label: string;
      options: readonly string[];
      current: () => string;
      choose: (option: string) => unknown;
    }
  | { kind: 'note'; label: string; text: () => string };

export interface PanelSection {
  title: string;
  controls: readonly PanelControl[];
}

declare global {
  var simulationPanel: PanelSection[] | undefined;
}

/** Adds a section, or puts it in the place of the one with the same title. */
export function addPanelSection(title: string, controls: readonly PanelControl[]): void {
  const others = (globalThis.simulationPanel ?? []).filter((section) => section.title !== title);
  globalThis.simulationPanel = [...others, { title, controls }];
}
