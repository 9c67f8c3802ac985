import type { ScreenNavigation } from '../../app/navigation/types';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DialItem, DialSection } from '../faces/DialItem';
import type { WatchFaces } from '../watch/WatchFaces';

export interface DialMoreParams {
  faces: WatchFaces;
  section: DialSection;
}

/** Shows all watch faces of one style. */
export class DialMoreScreen extends ScreenModel<object> {
  constructor(private readonly navigation: ScreenNavigation<DialMoreParams>) {
    super({});
  }

  /** Reads the watch faces from the watch each time the screen is focused, because the user is about to select one. */
  override onMount(): void {
    const focusSubscription = this.navigation.addListener('didFocus', () => this.updateInstalledFaces());
    this.addCleanup(() => focusSubscription.remove());
  }

  openFace = (dialItem: DialItem): void => {
    const { faces, section } = this.navigation.params;
    this.navigation.navigate('dialDetailScreen', { faces, dialItem, related: section.data });
  };

  private async updateInstalledFaces(): Promise<void> {
    const { faces } = this.navigation.params;
    if (await checkWatchConnection(faces.watch.mac)) await faces.readFromWatch().catch(() => {});
  }
}
