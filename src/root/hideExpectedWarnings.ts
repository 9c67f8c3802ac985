/** Warnings of the navigation library: params can't be stored, and two routes have the same name. */
const EXPECTED_WARNINGS = /^(Non-serializable values were found|Found screens with the same name)/;

/**
 * Hides warnings that don't matter here: screens pass functions as params, and the first tab has the same name as the
 * screen that contains it.
 */
export function hideExpectedWarnings(): void {
  const { warn } = console;
  console.warn = (...message: unknown[]) => {
    if (!EXPECTED_WARNINGS.test(String(message[0]))) warn(...message);
  };
}
