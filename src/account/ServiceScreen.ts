import type { ScreenNavigation } from '../app/navigation/types';
import { ScreenModel } from '../platform/ScreenModel';
import { licencePage } from './licencePage';

const LICENCES = 3;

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
  readonly isPackaged: boolean;

  constructor(private readonly navigation: ScreenNavigation<ServiceParams>) {
    const isPackaged = navigation.getParam('type') === LICENCES;
    super({ url: isPackaged ? '' : navigation.getParam('url', '') });
    this.isPackaged = isPackaged;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack });
    if (this.isPackaged) licencePage().then((url) => this.setState({ url }), this._editBack);
  }

  /** The page goes first: on some phones it would stay in sight while the screen slides away. */
  _editBack = (): void => {
    this.setState({ url: '' });
    this.navigation.pop();
  };
}
