/** Returns the texts of the selected options. `getScreenText` doesn't include which option of a list is selected. */
export function getSelectedOptions(): (string | null)[] {
  const options = document.querySelectorAll('[role=radio][aria-checked=true]');
  return [...options].map(({ textContent }) => textContent);
}
