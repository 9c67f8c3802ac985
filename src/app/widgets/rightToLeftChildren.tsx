import { isValidElement, type PropsWithChildren, type ReactNode } from 'react';
import { isRightToLeftText, RIGHT_TO_LEFT_MARK, startsWithLatinWord } from '../../i18n/rightToLeft';

/** Android ignores the style `writingDirection`, and aligns all texts to the left by default. */
export const rightAligned = { textAlign: 'right' } as const;

/** Returns whether the text or one of its nested texts is in Arabic or Hebrew. */
export function hasRightToLeftText(children: ReactNode): boolean {
  if (typeof children === 'string') return isRightToLeftText(children);
  if (Array.isArray(children)) return children.some(hasRightToLeftText);
  return isValidElement<PropsWithChildren>(children) && hasRightToLeftText(children.props.children);
}

/** Makes the system read the text from right to left, even if its first word is a Latin one. */
export function addRightToLeftMark(children: ReactNode): ReactNode {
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
