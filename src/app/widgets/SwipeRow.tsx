import { type ReactNode, useRef } from 'react';
import { Image, Pressable, type PressableProps, StyleSheet, View } from 'react-native';
import { Swipeable } from 'react-native-gesture-handler';
import { useDynamicsContext } from '../context/dynamics';
import { isBrowser } from './isBrowser';
import type { SwipeGroup } from './SwipeGroup';

interface SwipeRowProps {
  /** Tells screen readers what would be deleted. */
  itemName: string;
  swipeGroup: SwipeGroup;
  onDelete: () => void;
  onPress?: () => void;
  /**
   * Whether to show a small delete button instead of reacting to swipes. For languages that are written from right to
   * left.
   */
  isDeleteButtonVisible?: boolean;
  /** Separate controls next to the pressable part, e.g. a checkbox or a switch. */
  left?: ReactNode;
  right?: ReactNode;
  children: ReactNode;
}

/** Shows a card that reveals a delete button when the user swipes it to the left, or when the button gets the focus. */
export function SwipeRow({
  itemName,
  swipeGroup,
  onDelete,
  onPress,
  isDeleteButtonVisible,
  left,
  right,
  children,
}: SwipeRowProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme } = theme.theme;
  const deleteLabel = `${language.strings('delete')}: ${itemName}`;
  const swipeableRef = useRef<Swipeable>(null);
  /**
   * Whether the row has just been swiped. Browsers send a click after a swipe with the mouse, which has to be ignored.
   */
  const wasJustSwiped = useRef(false);

  const markAsOpen = () => swipeableRef.current && swipeGroup.setOpenRow(swipeableRef.current);
  const startSwipe = () => {
    wasJustSwiped.current = true;
    markAsOpen();
  };
  const handleCardPress = () => {
    if (wasJustSwiped.current) {
      wasJustSwiped.current = false;
      return;
    }
    swipeGroup.closeOpenRow();
    onPress?.();
  };
  const deleteItem = () => {
    if (!swipeGroup.acceptTap()) return;
    swipeGroup.closeOpenRow();
    onDelete();
  };
  const showDeleteButton = () => swipeableRef.current?.openRight();
  /**
   * Deletes the item if the row is open. Otherwise opens it first: it may have been closed because the list has
   * scrolled.
   */
  const handleHiddenButtonPress = () =>
    swipeGroup.isOpen(swipeableRef.current) ? deleteItem() : showDeleteButton();

  /** Lets users of a phone's screen reader delete the item, because it skips the invisible button. */
  const deleteActionProps = {
    accessibilityActions: [{ name: 'delete', label: deleteLabel }],
    onAccessibilityAction: deleteItem,
  };

  const card = (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      {left && <View style={styles.left}>{left}</View>}
      <Pressable
        accessibilityRole={onPress && 'button'}
        {...(!isDeleteButtonVisible && !isBrowser && deleteActionProps)}
        disabled={!onPress}
        onPress={handleCardPress}
        style={styles.content}
      >
        {children}
      </Pressable>
      {right && <View style={styles.right}>{right}</View>}
      {isDeleteButtonVisible && (
        <DeleteButton accessibilityLabel={deleteLabel} size={32} onPress={onDelete} />
      )}
    </View>
  );
  if (isDeleteButtonVisible) return card;
  return (
    <View>
      <Swipeable
        ref={swipeableRef}
        overshootRight={false}
        useNativeAnimations={!isBrowser}
        onBegan={() => {
          wasJustSwiped.current = false;
        }}
        onSwipeableOpenStartDrag={startSwipe}
        onSwipeableWillOpen={markAsOpen}
        renderRightActions={() => (
          <View aria-hidden style={styles.deleteAction}>
            <DeleteButton size={48} onPress={deleteItem} tabIndex={-1} />
          </View>
        )}
      >
        {card}
      </Swipeable>
      {/* An invisible button for keyboards and screen readers, which would reach the visible one before its row. */}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={deleteLabel}
        onPress={handleHiddenButtonPress}
        onFocus={showDeleteButton}
        onBlur={swipeGroup.closeOpenRow}
        style={styles.hiddenButton}
      />
    </View>
  );
}

interface DeleteButtonProps extends Pick<PressableProps, 'accessibilityLabel' | 'tabIndex'> {
  size: number;
  onPress: () => void;
}

function DeleteButton({ size, ...buttonProps }: DeleteButtonProps) {
  const { colorTheme, imageTheme } = useDynamicsContext().theme.theme;
  const circleStyle = {
    width: size,
    height: size,
    borderRadius: size / 2,
    backgroundColor: colorTheme.flatListItemAlarmDelBackgroundColor,
  };
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={(44 - size) / 2}
      {...buttonProps}
      style={[styles.button, circleStyle]}
    >
      <Image source={imageTheme.deviceAlarmDelIcon} style={styles.icon} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 20, borderRadius: 20, flexDirection: 'row', alignItems: 'center' },
  content: { flex: 1, padding: 20, borderRadius: 20, flexDirection: 'row', alignItems: 'center', gap: 12 },
  left: { marginLeft: 20 },
  right: { marginRight: 20 },
  button: { alignSelf: 'center', marginRight: 20, alignItems: 'center', justifyContent: 'center' },
  icon: { width: 24, height: 24 },
  deleteAction: { justifyContent: 'center' },
  hiddenButton: { position: 'absolute', top: 0, bottom: 0, right: 20, width: 48, pointerEvents: 'none' },
});
