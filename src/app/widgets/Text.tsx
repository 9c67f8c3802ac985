import { isValidElement, type PropsWithChildren, type ReactNode, type Ref } from 'react';
import { Text as NativeText, type TextProps } from 'react-native';
import { isRightToLeftText, RIGHT_TO_LEFT_MARK, startsWithLatinWord } from '../../i18n/rightToLeft';
import { addSoftHyphens } from '../../i18n/softHyphens';
import { defaultText } from '../context/typography';
import { joinSmallKana } from './joinSmallKana';

/**
 * Shows a text. Use this instead of React Native's component: it sets the language's font, ignores the phone's font
 * scaling, hyphenates long words, and aligns Arabic and Hebrew to the right.
 */
export function Text({ style, children, ...props }: TextProps & { ref?: Ref<NativeText> }) {
  const hyphenatedChildren = typeof children === 'string' ? addSoftHyphens(children) : children;
  const displayedChildren =
    typeof hyphenatedChildren === 'string' ? joinSmallKana(hyphenatedChildren) : hyphenatedChildren;
  const isRightToLeft = hasRightToLeftText(children);
  return (
    <NativeText
      allowFontScaling={false}
      // Otherwise Android ignores soft hyphens.
      android_hyphenationFrequency={hyphenatedChildren === children ? undefined : 'normal'}
      {...props}
      style={[defaultText, isRightToLeft && rightAligned, style]}
    >
      {isRightToLeft ? addRightToLeftMark(displayedChildren) : displayedChildren}
    </NativeText>
  );
}

/** Android ignores the style `writingDirection`, and aligns all texts to the left by default. */
const rightAligned = { textAlign: 'right' } as const;

/** Returns whether the text or one of its nested texts is in Arabic or Hebrew. */
function hasRightToLeftText(children: ReactNode): boolean {
  if (typeof children === 'string') return isRightToLeftText(children);
  if (Array.isArray(children)) return children.some(hasRightToLeftText);
  return isValidElement<PropsWithChildren>(children) && hasRightToLeftText(children.props.children);
}

/** Makes the system read the text from right to left, even if its first word is a Latin one. */
function addRightToLeftMark(children: ReactNode): ReactNode {
  if (typeof children === 'string')
    return startsWithLatinWord(children) ? RIGHT_TO_LEFT_MARK + children : children;
  // Phones align a paragraph like its first characters. With the mark, these never belong to a nested text, which may
  // have another alignment.
  return (
    <>
      {RIGHT_TO_LEFT_MARK}
      {children}
    </>
  );
}
