/*
 * Renders a card with an optional title, scrollable text and one or two buttons, either inside a
 * `ModalLayer` or bare. Button presses go straight to the caller's callbacks, while a dismissal
 * reported by the layer goes through `dismiss`, which hides the card and then picks one callback.
 * The card stays mounted while it's hidden, and a timer shows it again in case the caller keeps
 * the dialog open.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { systemClock, type Timer } from '../../platform/clock';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { useReadingDirection } from '../context/useReadingDirection';
import { ModalLayer } from './overlay/ModalLayer';
import { Text } from './Text';
import { TouchDownButton } from './TouchDownButton';

export interface CommonDialogProps {
  show?: boolean;
  /** False to show only the card, inside a layer that the caller provides. */
  hasModal?: boolean;
  title?: string;
  titleStyle?: StyleProp<TextStyle>;
  content?: string;
  leftTitle?: string;
  rightTitle?: string;
  leftButFunc: () => void;
  rightButFunc?: (value: false) => void;
  isSingleBut?: boolean;
  /** Whether the right button is the one that declines. Dismissing the dialog then counts as pressing it. */
  isRightCancel?: boolean;
  /**
   * Called when the user taps next to the card or presses the back key. By default, this counts as pressing the button
   * that declines.
   */
  onDismiss?: () => void;
}

/**
 * Time that the caller has for setting `show` to false after a dismissal. If it's still true after
 * that, the card reappears, so the user doesn't keep facing a layer without a card.
 */
const SHOW_AGAIN_DELAY_MS = 250;

/** Asks the user to confirm something. The caller closes the dialog by setting `show` to false. */
export function CommonDialog(props: CommonDialogProps) {
  const { show = true, hasModal = true, leftButFunc, rightButFunc, isRightCancel, onDismiss } = props;
  const [isDismissed, setDismissed] = useState(false);
  const showAgainTimer = useRef<Timer>(undefined);
  // Unmounting cancels the pending timer, so that it can't set state afterwards. The ref is still
  // undefined if nothing was dismissed, which the cast hides from the type checker.
  useEffect(() => () => systemClock.clearTimeout(showAgainTimer.current as Timer), []);

  const dismiss = () => {
    setDismissed(true);
    // One branch runs at most: `onDismiss` takes precedence over both buttons, then
    // `isRightCancel` decides between them. With `isRightCancel` but no `rightButFunc`, no
    // callback runs, and the card comes back after the delay.
    if (onDismiss) onDismiss();
    else if (isRightCancel) rightButFunc?.(false);
    else leftButFunc();
    showAgainTimer.current = systemClock.setTimeout(() => setDismissed(false), SHOW_AGAIN_DELAY_MS);
  };

  // Changing the opacity instead of removing the card keeps its layout and scroll position for
  // when it reappears.
  const card = <DialogCard {...props} opacity={isDismissed ? 0 : 1} />;
  // Without the layer, `show` is ignored and `dismiss` is never called. The caller controls
  // visibility by mounting the card.
  if (!hasModal) return card;
  return (
    <ModalLayer visible={show} label={props.title ?? props.content} onDismiss={dismiss}>
      {card}
    </ModalLayer>
  );
}

/**
 * With `isSingleBut`, the remaining button is the left one, so its press calls `leftButFunc`. An
 * empty title is treated like a missing one.
 */
function DialogCard(props: CommonDialogProps & { opacity: number }) {
  const {
    title,
    titleStyle,
    content,
    leftTitle,
    rightTitle,
    leftButFunc,
    rightButFunc,
    isSingleBut,
    opacity,
  } = props;
  const { textTheme, colorTheme } = useDynamicsContext().theme.theme;
  const { textStyle } = useReadingDirection();
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.commonDialogBgColor, opacity }]}>
      {title ? (
        <Text accessibilityRole="header" style={[textTheme.dialogTextTitle6, styles.title, titleStyle]}>
          {title}
        </Text>
      ) : null}
      <ScrollView style={styles.body}>
        <Text style={[textTheme.dialogTextTitle2, styles.content, textStyle]}>{content}</Text>
      </ScrollView>
      <View style={styles.buttons}>
        <TouchDownButton onPress={leftButFunc} pressedOpacity={0.2} style={styles.button}>
          <Text style={[textTheme.dialogTextTitle5, styles.label]}>{leftTitle}</Text>
        </TouchDownButton>
        {!isSingleBut && (
          <TouchDownButton onPress={() => rightButFunc?.(false)} pressedOpacity={0.6} style={styles.button}>
            <Text style={[textTheme.textTitle15, styles.label]}>{rightTitle}</Text>
          </TouchDownButton>
        )}
      </View>
    </View>
  );
}

/**
 * The body can shrink but not grow: a short text keeps the card small, and a long one scrolls once
 * the card is 500 high, which leaves the buttons in view. The label size follows the window width,
 * e.g. 14 at 414 and about 12.2 at 360.
 */
const styles = StyleSheet.create({
  card: { width: WINDOW_WIDTH - 40, maxHeight: 500, borderRadius: 20 },
  title: { width: '100%', marginTop: 20, paddingHorizontal: 24, textAlign: 'center' },
  body: { flexGrow: 0, flexShrink: 1, marginTop: 20 },
  content: { marginHorizontal: 24 },
  buttons: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: 12,
    marginTop: 14,
    marginBottom: 6,
    marginHorizontal: 20,
  },
  button: { minWidth: 50, maxWidth: 120, paddingVertical: 14, justifyContent: 'center' },
  label: { fontSize: (WINDOW_WIDTH * 14) / 414, textAlign: 'center' },
});
