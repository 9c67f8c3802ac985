/**
 * The panel next to the phone has buttons for what can happen around the app, such as a phone key or a message that
 * reaches the watch. It also shows what is on the watch. Each part of the simulation adds a section. The page around
 * the phone renders the sections (see public/phone.html), and end-to-end tests press the buttons by their labels.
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
  | { kind: 'note'; label: string; text: () => string }
  /** Hidden if `lines` returns undefined. An empty list is shown. */
  | { kind: 'list'; label: string; lines: () => readonly PanelLine[] | undefined }
  | { kind: 'watch'; label: string; look: () => WatchView };

export interface PanelLine {
  text: string;
  /** Only set for lines that can be switched on and off. */
  isOn?: boolean;
  turn?: (isOn: boolean) => unknown;
}

/** The data with which the panel shows a watch. */
export interface WatchView {
  name: string;
  state: string;
  isRound: boolean;
  /** Whether the display is on. */
  isLit: boolean;
  /** The watch face as SVG, in the size of the display. */
  face: string;
  /** A notice that covers the watch face, with buttons for the wearer. */
  notice?: { title: string; text: string; answers: readonly PanelButton[] };
}

export interface PanelButton {
  label: string;
  press: () => unknown;
}

export interface PanelSection {
  title: string;
  controls: readonly PanelControl[];
  /** The column of the section. "top" is above all other sections around the phone. */
  place: PanelColumn;
}

type PanelColumn = 'watch' | 'top' | 'around';

declare global {
  var simulationPanel: PanelSection[] | undefined;
}

/** Adds a section, or replaces the one with the same title. */
export function addPanelSection(
  title: string,
  controls: readonly PanelControl[],
  column: PanelColumn = 'around',
): void {
  const otherSections = (globalThis.simulationPanel ?? []).filter((section) => section.title !== title);
  globalThis.simulationPanel = [...otherSections, { title, controls, place: column }];
}
