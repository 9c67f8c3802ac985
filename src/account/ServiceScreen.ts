import type { ScreenNavigation } from '../app/navigation/types';
import { ScreenModel } from '../platform/ScreenModel';
import { getLicencePageUri } from './getLicencePageUri';

const LICENCES_PAGE_TYPE = 3;

export interface ServiceParams {
  /** 1: privacy statement, 2: user agreement, 3: open-source licences. */
  type: number;
  url?: string;
  title?: string;
}

declare module '../app/navigation/types' {
  interface Routes {
    service: ServiceParams;
  }
}

interface ServiceState {
  /** Empty until the page can be shown. */
  url: string;
}

/** Shows a legal page from the website, or the open-source licences that are included in the app. */
export class ServiceScreen extends ScreenModel<ServiceState> {
  readonly isBundledPage: boolean;

  constructor(private readonly navigation: ScreenNavigation<ServiceParams>) {
    const isBundledPage = navigation.getParam('type') === LICENCES_PAGE_TYPE;
    super({ url: isBundledPage ? '' : navigation.getParam('url', '') });
    this.isBundledPage = isBundledPage;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack });
    if (this.isBundledPage) getLicencePageUri().then((url) => this.setState({ url }), this._editBack);
  }

  /**
   * Closes the screen. The web page is removed first, because on some phones it would stay visible while the screen
   * slides out.
   */
  _editBack = (): void => {
    this.setState({ url: '' });
    this.navigation.pop();
  };
}
