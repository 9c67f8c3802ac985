/*
 * Registers a root component that shows a single story, chosen by the page's URL. The theme and
 * texts also depend on the URL: a provider inside the app's own one replaces these parts of the
 * context and passes on the rest. Stories therefore read their settings through the same hook as
 * the app's widgets.
 */
import { registerRootComponent } from 'expo';
import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { DynamicsContext, DynamicsProvider, useDynamicsContext } from '../../src/app/context/dynamics';
import { ThemeRegistry } from '../../src/app/theme/registry';
import { useFonts } from '../../src/app/theme/useFonts';
import '../../src/app/widgets/keyPresses';
import { OverlayHost } from '../../src/app/widgets/overlay/OverlayHost';
import { Strings } from '../../src/i18n/lookup';
import type { TranslationKey } from '../../src/i18n/registers';
import { SafeArea } from '../../src/root/SafeArea';
import { ChartStory } from './ChartStory';
import { ColorStory } from './ColorStory';
import { DialogStory } from './DialogStory';
import { DragStory } from './DragStory';
import { GuideStory } from './GuideStory';
import { HomeStory } from './HomeStory';
import { MapStory } from './MapStory';
import { PageStory } from './PageStory';
import { PictureStory } from './PictureStory';
import { SwipeStory } from './SwipeStory';
import { TextStory } from './TextStory';
import { WidgetStory } from './WidgetStory';

/**
 * The keys are the values that the "story" parameter accepts.
 */
const stories = {
  widgets: WidgetStory,
  dialogs: DialogStory,
  page: PageStory,
  drag: DragStory,
  swipes: SwipeStory,
  texts: TextStory,
  colors: ColorStory,
  charts: ChartStory,
  maps: MapStory,
  pictures: PictureStory,
  home: HomeStory,
  guide: GuideStory,
};

/**
 * This is read once when the script loads, so another story or setting needs a new page load.
 */
const searchParams = new URLSearchParams(window.location.search);
/**
 * Without the parameter, the widgets appear. The cast doesn't check the name, so it has to be one
 * of the keys above.
 */
const Story = stories[(searchParams.get('story') ?? 'widgets') as keyof typeof stories];

/** Returns the English text with doubled vowels, which is about as long as the longest translations. */
const getLongText = (key: TranslationKey) => Strings(key).replace(/[aeiou]/gi, '$&$&');

/** Applies the theme and the length of texts from the URL, regardless of the app's stored settings. */
function UrlSettingsProvider({ children }: { children: ReactNode }) {
  const dynamics = useDynamicsContext();
  // Any non-empty value of "dark" selects the dark theme, while "long" below only has to be
  // present.
  const theme = { ...dynamics.theme, theme: ThemeRegistry[searchParams.get('dark') ? 'dark' : 'light'] };
  // Only texts that are looked up through the context get longer. For example, "Cancel" becomes
  // "Caanceel".
  const language = searchParams.has('long')
    ? { ...dynamics.language, strings: getLongText }
    : dynamics.language;
  return <DynamicsContext value={{ ...dynamics, theme, language }}>{children}</DynamicsContext>;
}

function StoryPage() {
  const { colorTheme } = useDynamicsContext().theme.theme;
  // The story isn't mounted before this is true. Until then, only the background and an empty
  // scroll view appear.
  const hasFonts = useFonts();
  return (
    <GestureHandlerRootView style={{ flex: 1, backgroundColor: colorTheme.backGroundColor }}>
      <OverlayHost>
        <ScrollView contentContainerStyle={{ flexGrow: 1, padding: 20, gap: 20 }}>
          {hasFonts && <Story />}
        </ScrollView>
      </OverlayHost>
    </GestureHandlerRootView>
  );
}

// The order matters: UrlSettingsProvider reads the context that DynamicsProvider supplies, and
// StoryPage must be inside both to get the changed theme.
registerRootComponent(() => (
  <SafeArea>
    <DynamicsProvider>
      <UrlSettingsProvider>
        <StoryPage />
      </UrlSettingsProvider>
    </DynamicsProvider>
  </SafeArea>
));
