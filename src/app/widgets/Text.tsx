import { Fragment, isValidElement, type PropsWithChildren, type ReactNode, type Ref } from 'react';
import { Text as NativeText, type StyleProp, StyleSheet, type TextProps, type TextStyle } from 'react-native';
import { addSoftHyphens } from '../../i18n/softHyphens';
import { defaultText } from '../context/typography';
import { isBrowser } from './isBrowser';
import { joinSmallKana } from './joinSmallKana';
import { addRightToLeftMark, hasRightToLeftText, rightAligned } from './rightToLeftChildren';

/**
 * Shows a text. Use this instead of React Native's component: it sets the language's font, ignores the phone's font
 * scaling, hyphenates long words, and aligns Arabic and Hebrew to the right.
 */
export function Text({ style, children, ...props }: TextProps & { ref?: Ref<NativeText> }) {
  const hyphenatedChildren = typeof children === 'string' ? addSoftHyphens(children) : children;
  const displayedChildren =
    typeof hyphenatedChildren === 'string'
      ? applyUppercaseStyle(joinSmallKana(hyphenatedChildren), style)
      : hyphenatedChildren;
  const isRightToLeft = hasRightToLeftText(children);
  // An iPhone would read a link twice if its label isn't the displayed text.
  const label = isBrowser || props.onPress ? undefined : getPhoneLabel(children);
  return (
    <NativeText
      // Use a new native view for a text without a label, because Android keeps the previous label.
      key={label && 'labelled'}
      allowFontScaling={false}
      // Otherwise Android ignores soft hyphens.
      android_hyphenationFrequency={hyphenatedChildren === children ? undefined : 'normal'}
      accessibilityLabel={label}
      {...props}
      style={[defaultText, isRightToLeft && rightAligned, style]}
    >
      {isRightToLeft ? addRightToLeftMark(displayedChildren) : displayedChildren}
    </NativeText>
  );
}

/**
 * Converts the text to capitals if its style says so. Otherwise, Android would follow the rules of the phone's language,
 * even if the text is in another one. On a phone in Turkish, "Device" would become "DEVİCE".
 */
const applyUppercaseStyle = (text: string, style: StyleProp<TextStyle>) =>
  !isBrowser && StyleSheet.flatten(style)?.textTransform === 'uppercase' ? text.toUpperCase() : text;

/**
 * Returns the original text if the displayed one has soft hyphens or other invisible characters within words. Screen
 * readers on phones could pronounce these words wrongly.
 */
function getPhoneLabel(children: ReactNode): string | undefined {
  const text = getPlainText(children);
  return text && joinSmallKana(addSoftHyphens(text)) !== text ? text : undefined;
}

/** Returns the text with its nested texts. Returns undefined if there are links, which need their own labels. */
function getPlainText(children: ReactNode): string | undefined {
  if (Array.isArray(children)) {
    const texts = children.map(getPlainText);
    return texts.includes(undefined) ? undefined : texts.join('');
  }
  if (isValidElement<PropsWithChildren>(children)) {
    const isText = children.type === Text || children.type === Fragment;
    return isText ? getPlainText(children.props.children) : undefined;
  }
  return typeof children === 'string' || typeof children === 'number' ? String(children) : '';
}
