/*
 * Renders a static page of titled paragraphs from pairs of translation keys, and declares the
 * route that leads to it.
 */
import { StyleSheet, View } from 'react-native';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';

/**
 * Merges the route into the shared `Routes` interface. This exists only for the type checker and
 * has no effect at run time.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    aboutScreen: object;
  }
}

/**
 * Each pair is a title and its text, shown in this order. `as const` keeps the keys as literal
 * types instead of widening them to `string`.
 */
const sections = [
  ['score_title_one', 'score_content_one'],
  ['score_title_two', 'score_content_two'],
  ['score_title_three', 'score_content_three'],
] as const;

/** Explains the vitality score. The screen uses light colours even in the dark theme. */
export function VitalityScoreAbountScreen({ screenProps }: ScreenComponentProps) {
  const { strings } = screenProps.language;
  return (
    <Page style={styles.screen}>
      {sections.map(([titleKey, contentKey]) => (
        <View key={titleKey} style={styles.section}>
          <Text accessibilityRole="header" style={styles.title}>
            {strings(titleKey)}
          </Text>
          <Text style={styles.content}>{strings(contentKey)}</Text>
        </View>
      ))}
    </Page>
  );
}

VitalityScoreAbountScreen.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('about_vitality_score'),
});

/**
 * Background and text colours are fixed as a set. If only one of them followed the theme, the text
 * could become unreadable.
 */
const styles = StyleSheet.create({
  screen: { flexGrow: 1, backgroundColor: '#E3E1E6' },
  section: { marginHorizontal: 20, gap: 8 },
  title: { color: '#000000', fontSize: 14, fontWeight: 'bold' },
  content: { color: '#767579', fontSize: 12 },
});
