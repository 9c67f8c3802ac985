/*
 * Provides the text fields of the account forms, built in layers. `AccountField` draws the rounded
 * box, follows the reading direction and places an optional element at the end. The email and
 * password fields only add input settings to it and pass the remaining props through. Nothing here
 * stores text or visibility: the values and the change handlers come from the caller.
 */
import type { ReactNode } from 'react';
import { Image, Pressable, StyleSheet, type TextStyle, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { useReadingDirection } from '../app/context/useReadingDirection';
import { TextInput, type TextInputProps } from '../app/widgets/TextInput';
import { PASSWORD_LENGTH } from './inputRules';

/** Phones shorten a long placeholder automatically. Browsers need this style for it. */
const ellipsisStyle = { textOverflow: 'ellipsis' } as TextStyle;

interface AccountFieldProps extends TextInputProps {
  /** Shown at the end of the field, e.g. a button. */
  endElement?: ReactNode;
}

/** A text field of the account screens. */
export function AccountField({ endElement, ...inputProps }: AccountFieldProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const { isRightToLeft, textStyle } = useReadingDirection();
  // Props that come before the spread are defaults, which a caller can replace. `style` comes
  // after it, so a `style` passed by a caller has no effect. The placeholder doubles as the
  // accessibility label, which stays available once text has been typed.
  return (
    <View
      style={[
        styles.field,
        isRightToLeft && styles.mirrored,
        { backgroundColor: colorTheme.inputBackgroundColor },
      ]}
    >
      <TextInput
        autoCapitalize="none"
        autoCorrect={false}
        accessibilityLabel={inputProps.placeholder}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        selectionColor={colorTheme.accentColor}
        {...inputProps}
        style={[
          textTheme.flatListItemTitle,
          styles.input,
          endElement != null && (isRightToLeft ? styles.endAtLeft : styles.endAtRight),
          ellipsisStyle,
          textStyle,
        ]}
      />
      {endElement}
    </View>
  );
}

export function EmailField(props: AccountFieldProps) {
  return (
    <AccountField
      keyboardType="email-address"
      textContentType="emailAddress"
      autoComplete="email"
      inputMode="email"
      {...props}
    />
  );
}

interface PasswordFieldProps extends AccountFieldProps {
  /**
   * The caller owns this state and has to flip it in `onToggleVisibility`. Otherwise neither the
   * icon nor the hidden text changes.
   */
  isPasswordVisible: boolean;
  onToggleVisibility: () => void;
}

export function PasswordField({ isPasswordVisible, onToggleVisibility, ...fieldProps }: PasswordFieldProps) {
  const { theme, language } = useDynamicsContext();
  const { loginShowPsdIcon, loginHiddenPsdIcon } = theme.theme.imageTheme;
  const eyeButton = (
    <Pressable
      accessibilityRole="switch"
      aria-checked={isPasswordVisible}
      accessibilityLabel={language.strings('show_password')}
      onPress={onToggleVisibility}
      style={styles.eyeButton}
    >
      <Image source={isPasswordVisible ? loginShowPsdIcon : loginHiddenPsdIcon} style={styles.eyeIcon} />
    </Pressable>
  );
  // Because `fieldProps` comes last, a caller that passes its own `endElement` replaces the eye
  // button.
  return (
    <AccountField
      secureTextEntry={!isPasswordVisible}
      maxLength={PASSWORD_LENGTH.max}
      endElement={eyeButton}
      {...fieldProps}
    />
  );
}

/**
 * `endAtLeft` and `endAtRight` remove the 24 points of inner padding only on the side of the end
 * element, since a padding for one side overrides `paddingHorizontal`. The eye button is 56 wide
 * around an icon of 24, which gives a larger area to tap.
 */
const styles = StyleSheet.create({
  field: { height: 52, borderRadius: 26, marginBottom: 12, flexDirection: 'row', alignItems: 'center' },
  mirrored: { flexDirection: 'row-reverse' },
  input: { flex: 1, minWidth: 0, height: '100%', paddingVertical: 0, paddingHorizontal: 24 },
  endAtLeft: { paddingLeft: 0 },
  endAtRight: { paddingRight: 0 },
  eyeButton: { width: 56, height: '100%', alignItems: 'center', justifyContent: 'center' },
  eyeIcon: { width: 24, height: 24 },
});
