import { useMemo } from 'react';
import { Linking, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FontFamily, FontWeight, LetterSpacing } from '../../app/theme/enumerations';
import { LinkText } from '../../app/widgets/LinkText';
import { Text } from '../../app/widgets/Text';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { ArticleImage } from './ArticleImage';
import { type ArticleBlock, parseArticle, type TextRun } from './parseArticle';

const HEBREW_OR_ARABIC_PATTERN = /[\u0590-\u06ff]/;

/**
 * Shows an article of the help centre. Its language may be another than the app's, so the reading direction depends on
 * the text.
 */
export function ArticleBody({ html }: { html: string }) {
  const blocks = useMemo(() => parseArticle(html), [html]);
  return (
    <Blocks
      blocks={blocks}
      rowStyle={HEBREW_OR_ARABIC_PATTERN.test(html) ? styles.rowFromRight : styles.row}
    />
  );
}

interface RowStyleProps {
  /** Arranges items in a row from left to right, or from right to left. */
  rowStyle: ViewStyle;
}

const Blocks = ({ blocks, rowStyle }: RowStyleProps & { blocks: readonly ArticleBlock[] }) => (
  <View>
    {blocks.map((block, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
      <Block key={index} block={block} rowStyle={rowStyle} />
    ))}
  </View>
);

function Block({ block, rowStyle }: RowStyleProps & { block: ArticleBlock }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  switch (block.kind) {
    case 'image':
      return <ArticleImage {...block} style={styles.block} textStyle={styles.paragraph} />;
    case 'list item':
      return (
        <View style={rowStyle}>
          <Text style={[styles.paragraph, styles.block]}>{block.marker}</Text>
          <View style={styles.remainingWidth}>
            <Blocks blocks={block.blocks} rowStyle={rowStyle} />
          </View>
        </View>
      );
    case 'table row':
      return (
        <View style={rowStyle}>
          {block.cells.map((cell, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
            <View key={index} style={styles.remainingWidth}>
              <Blocks blocks={cell} rowStyle={rowStyle} />
            </View>
          ))}
        </View>
      );
    default: {
      const textStyle = block.kind === 'heading' ? textTheme.flatListItemTitle : styles.paragraph;
      return (
        <Text style={[textStyle, styles.block]}>
          {block.runs.map(({ text, ...style }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: an article does not change
            <StyledText key={index} {...style} textStyle={textStyle}>
              {text}
            </StyledText>
          ))}
        </Text>
      );
    }
  }
}

function openLink(href: string): void {
  if (TouchFilter.filter(1000, href)) Linking.openURL(href).catch(() => {});
}

interface StyledTextProps extends Omit<TextRun, 'text'> {
  /** `Text` reads the children of nested texts to find out how to align the paragraph. */
  children: string;
  textStyle: TextStyle;
}

function StyledText({ children, isBold, isItalic, href, textStyle }: StyledTextProps) {
  if (href) return <LinkText onPress={() => openLink(href)}>{children}</LinkText>;
  return <Text style={[textStyle, isBold && styles.bold, isItalic && styles.italic]}>{children}</Text>;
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
  remainingWidth: { flex: 1 },
  bold: { fontFamily: FontFamily.Roboto_Bold },
  italic: { fontStyle: 'italic' },
});
