import type { Locator, Page } from 'playwright-core';
import type { TranslationKey, TranslationTable } from '../../src/i18n/registers';
import { PageTexts, type TextProblem } from './PageTexts';
import { waitUntilIdle } from './pageActivity';

const controlRoles = ['button', 'tab', 'switch', 'radio', 'link'] as const;

/** The app in one language, on one phone. */
export class AppPage {
  constructor(
    readonly page: Page,
    private readonly texts: TranslationTable,
  ) {}

  async waitForWatch(): Promise<void> {
    await this.waitForText(this.texts.has_connected);
  }

  /** Returns the names of all screens in the panel's list. */
  getScreenNames(): Promise<string[]> {
    return this.page.evaluate(() => {
      const section = globalThis.simulationPanel?.find(({ title }) => title === 'Screens');
      return section?.controls.flatMap((control) => (control.kind === 'choice' ? control.options : [])) ?? [];
    });
  }

  /** Opens a screen of the panel's list on top of the current one. */
  async openScreen(name: string): Promise<void> {
    await this.setPanelControl('Screens', 'Open', name);
    await waitUntilIdle(this.page);
  }

  async openTab(index: number): Promise<void> {
    await this.page.getByRole('tablist').last().getByRole('tab').nth(index).click();
    await waitUntilIdle(this.page);
  }

  async goBack(): Promise<void> {
    await this.setPanelControl('Phone', 'Back');
    await waitUntilIdle(this.page);
  }

  /** Closes the open dialog or sheet, if there is one. */
  async closeDialog(): Promise<void> {
    const dialog = this.page.getByRole('dialog').last();
    if ((await dialog.count()) === 0) return;
    await this.page
      .getByTestId('backdrop')
      .last()
      .click({ position: { x: 10, y: 10 } });
    await dialog.waitFor({ state: 'detached' });
  }

  /** Taps a control. A switch that is on stays on, because the languages share the settings of the watch. */
  async tap(key: TranslationKey): Promise<void> {
    const control = this.findControl(key);
    if ((await control.getAttribute('aria-checked')) !== 'true') await control.click();
    await waitUntilIdle(this.page);
  }

  /**
   * Presses a control until a dialog opens or the screen closes. On a slow machine, this can take longer than the app
   * requires.
   */
  async hold(key: TranslationKey): Promise<void> {
    const control = await this.findControl(key).elementHandle();
    await control?.hover();
    await this.page.mouse.down();
    await this.page.waitForFunction(
      (element) => !element?.isConnected || document.querySelector('[role="dialog"]'),
      control,
    );
    await this.page.mouse.up();
    await waitUntilIdle(this.page);
  }

  async hasControl(key: TranslationKey): Promise<boolean> {
    return (await this.findControl(key).count()) > 0;
  }

  async waitForControl(key: TranslationKey): Promise<void> {
    await this.findControl(key).waitFor();
    await waitUntilIdle(this.page);
  }

  async waitForText(text: string | RegExp): Promise<void> {
    await this.page.getByText(text, { exact: true }).filter({ visible: true }).first().waitFor();
    await waitUntilIdle(this.page);
  }

  findProblems(): Promise<TextProblem[]> {
    return this.page.evaluate(`new (${PageTexts})().findProblems()`);
  }

  /** Returns the first control whose name contains this text. */
  private findControl(key: TranslationKey): Locator {
    const findByRole = (role: (typeof controlRoles)[number]) =>
      this.page.getByRole(role, { name: this.texts[key] });
    return controlRoles
      .map(findByRole)
      .reduce((controls, others) => controls.or(others))
      .filter({ visible: true })
      .first();
  }

  private setPanelControl(title: string, label: string, option?: string): Promise<void> {
    return this.page.evaluate(
      async (target) => {
        const section = globalThis.simulationPanel?.find((section) => section.title === target.title);
        const control = section?.controls.find((control) => control.label === target.label);
        if (control?.kind === 'button') await control.press();
        if (control?.kind === 'choice' && target.option) await control.choose(target.option);
      },
      { title, label, option },
    );
  }
}
