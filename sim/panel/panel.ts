/**
 * The panel beside the phone: buttons for what happens around an app, such as a key of the phone or a
 * message that reaches the watch, and what the watch then shows and holds. Each simulated part adds a
 * section; the page around the phone draws them (see public/phone.html), and browser journeys press the
 * buttons by their names.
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
  /** Not shown while there are no lines at all, not even an empty list. */
  | { kind: 'list'; label: string; lines: () => readonly PanelLine[] | undefined }
  | { kind: 'watch'; label: string; look: () => WatchView };

export interface PanelLine {
  text: string;
  /** Only for what can be switched. */
  isOn?: boolean;
  turn?: (isOn: boolean) => unknown;
}

/** A watch from the front. */
export interface WatchView {
  name: string;
  state: string;
  isRound: boolean;
  isLit: boolean;
  /** An SVG picture as large as the display. */
  face: string;
  /** What lies over the face, and what its wearer can answer. */
  notice?: { title: string; text: string; answers: readonly PanelButton[] };
}

export interface PanelButton {
  label: string;
  press: () => unknown;
}

export interface PanelSection {
  title: string;
  controls: readonly PanelControl[];
  /** In which column it stands; "top" is above all others that are around the phone. */
  place: PanelColumn;
}

type PanelColumn = 'watch' | 'top' | 'around';

declare global {
  var simulationPanel: PanelSection[] | undefined;
}

/** Adds a section, or puts it in the place of the one with the same title. */
export function addPanelSection(
  title: string,
  controls: readonly PanelControl[],
  column: PanelColumn = 'around',
): void {
  const otherSections = (globalThis.simulationPanel ?? []).filter((section) => section.title !== title);
  globalThis.simulationPanel = [...otherSections, { title, controls, place: column }];
}
