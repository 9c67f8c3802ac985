import type { ScreenNavigation } from '../../app/navigation/types';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DialItem, DialSection } from '../faces/DialItem';
import type { WatchFaces } from '../watch/WatchFaces';

export interface DialMoreParams {
  watchFaces: WatchFaces;
  section: DialSection;
}

/** Shows all watch faces of one style. */
export class DialMoreScreen extends ScreenModel<object> {
  constructor(private readonly navigation: ScreenNavigation<DialMoreParams>) {
    super({});
  }

  /** Reads the watch faces from the watch each time the screen is focused, because the user is about to select one. */
  override onMount(): void {
    const focusSubscription = this.navigation.addListener('didFocus', () => this.refreshInstalledFaces());
    this.addCleanup(() => focusSubscription.remove());
  }

  openFace = (dialItem: DialItem): void => {
    const { watchFaces, section } = this.navigation.params;
    this.navigation.navigate('dialDetailScreen', { watchFaces, dialItem, relatedFaces: section.data });
  };

  private async refreshInstalledFaces(): Promise<void> {
    const { watchFaces } = this.navigation.params;
    if (await checkWatchConnection(watchFaces.watch.mac)) await watchFaces.readFromWatch().catch(() => {});
  }
}
