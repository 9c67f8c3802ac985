import type { ScreenNavigation } from '../app/navigation/types';
import { ScreenModel } from '../platform/ScreenModel';
import { getLicencePageUri } from './getLicencePageUri';

const LICENCES_TYPE = 3;

export interface ServiceParams {
  /** 1 the privacy statement, 2 the user agreement, 3 the licences that came with the app. */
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
  /** Empty while there is nothing to show. */
  url: string;
}

/** A page to read: the two legal ones of the web site, or the licences that came with the app. */
export class ServiceScreen extends ScreenModel<ServiceState> {
  readonly isBundledPage: boolean;

  constructor(private readonly navigation: ScreenNavigation<ServiceParams>) {
    const isBundledPage = navigation.getParam('type') === LICENCES_TYPE;
    super({ url: isBundledPage ? '' : navigation.getParam('url', '') });
    this.isBundledPage = isBundledPage;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack });
    if (this.isBundledPage) getLicencePageUri().then((url) => this.setState({ url }), this._editBack);
  }

  /** The page goes first: on some phones it would stay in sight while the screen slides away. */
  _editBack = (): void => {
    this.setState({ url: '' });
    this.navigation.pop();
  };
}
