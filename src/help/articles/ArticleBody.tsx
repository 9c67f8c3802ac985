import { useMemo } from 'react';
import { Linking, StyleSheet, type TextStyle, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FontFamily, FontWeight, LetterSpacing } from '../../app/theme/enumerations';
import { LinkText } from '../../app/widgets/LinkText';
import { Text } from '../../app/widgets/Text';
import { type ArticleBlock, articleBlocks, type TextRun } from './articleBlocks';

/** The text of an article as the help centre sends it. */
export function ArticleBody({ html }: { html: string }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const blocks = useMemo(() => articleBlocks(html), [html]);
  const looks: Record<ArticleBlock['kind'], TextStyle> = {
    paragraph: styles.paragraph,
    item: styles.paragraph,
    plain: styles.paragraph,
    heading: textTheme.flatListItemTitle,
  };
  return (
    <View>
      {blocks.map(({ kind, runs }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
        <Text key={index} style={[looks[kind], styles.block]}>
          {kind === 'item' && '• '}
          {runs.map((run, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
            <Run key={place} {...run} />
          ))}
        </Text>
      ))}
    </View>
  );
}

function Run({ text, isBold, isItalic, href }: TextRun) {
  if (href) return <LinkText onPress={() => void Linking.openURL(href).catch(() => {})}>{text}</LinkText>;
  return <Text style={[isBold && styles.bold, isItalic && styles.italic]}>{text}</Text>;
}

const styles = StyleSheet.create({
  block: { marginTop: 10 },
  paragraph: {
    fontSize: 12,
    fontWeight: FontWeight.FontWeight_400,
    fontFamily: FontFamily.Roboto_Regular,
    color: '#ABABAF',
    letterSpacing: LetterSpacing.ls_0_25,
  },
  bold: { fontFamily: FontFamily.Roboto_Bold },
  italic: { fontStyle: 'italic' },
});
