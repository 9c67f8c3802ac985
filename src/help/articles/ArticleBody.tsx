import { useMemo } from 'react';
import { Linking, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FontFamily, FontWeight, LetterSpacing } from '../../app/theme/enumerations';
import { LinkText } from '../../app/widgets/LinkText';
import { Text } from '../../app/widgets/Text';
import { ArticlePicture } from './ArticlePicture';
import { type ArticleBlock, articleBlocks, type TextRun } from './articleBlocks';

const HEBREW_OR_ARABIC = /[\u0590-\u06ff]/;

/** An article as the help centre's people have written it, be it in the app's language or in another. */
export function ArticleBody({ html }: { html: string }) {
  const blocks = useMemo(() => articleBlocks(html), [html]);
  return <Blocks blocks={blocks} row={HEBREW_OR_ARABIC.test(html) ? styles.rowFromRight : styles.row} />;
}

interface Direction {
  /** How the parts of a line follow each other. */
  row: ViewStyle;
}

const Blocks = ({ blocks, row }: Direction & { blocks: readonly ArticleBlock[] }) => (
  <View>
    {blocks.map((block, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
      <Block key={index} block={block} row={row} />
    ))}
  </View>
);

function Block({ block, row }: Direction & { block: ArticleBlock }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  switch (block.kind) {
    case 'picture':
      return <ArticlePicture {...block} style={styles.block} textStyle={styles.paragraph} />;
    case 'item':
      return (
        <View style={row}>
          <Text style={[styles.paragraph, styles.block]}>{block.mark}</Text>
          <View style={styles.rest}>
            <Blocks blocks={block.blocks} row={row} />
          </View>
        </View>
      );
    case 'row':
      return (
        <View style={row}>
          {block.cells.map((cell, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
            <View key={index} style={styles.rest}>
              <Blocks blocks={cell} row={row} />
            </View>
          ))}
        </View>
      );
    default: {
      const look = block.kind === 'heading' ? textTheme.flatListItemTitle : styles.paragraph;
      return (
        <Text style={[look, styles.block]}>
          {block.runs.map((run, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
            <Run key={index} {...run} look={look} />
          ))}
        </Text>
      );
    }
  }
}

function Run({ text, isBold, isItalic, href, look }: TextRun & { look: TextStyle }) {
  if (href) return <LinkText onPress={() => void Linking.openURL(href).catch(() => {})}>{text}</LinkText>;
  return <Text style={[look, isBold && styles.bold, isItalic && styles.italic]}>{text}</Text>;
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
  row: { flexDirection: 'row', gap: 8 },
  rowFromRight: { flexDirection: 'row-reverse', gap: 8 },
  rest: { flex: 1 },
  bold: { fontFamily: FontFamily.Roboto_Bold },
  italic: { fontStyle: 'italic' },
});
