/*
 * Lays out a centred picture, an optional title and a text, with one button at the foot of the
 * page. It keeps no state: the caller supplies the contents and handles the press.
 */
import { Image, type ImageSourcePropType, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FootButton } from '../../app/widgets/FootButton';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';

interface ServicePageProps {
  picture: ImageSourcePropType;
  /**
   * Without a title its element is left out altogether, so the 16-point gap isn't doubled between
   * picture and text.
   */
  title?: string;
  text: string;
  buttonText: string;
  /**
   * Affects the button only; the picture and texts stay as they are.
   */
  disabled?: boolean;
  onPress: () => void;
}

/** Says what another service gets from the app, with a button to link it. */
export function ServicePage({ picture, title, text, buttonText, disabled, onPress }: ServicePageProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <Page
      isScrolled={false}
      style={styles.page}
      foot={<FootButton text={buttonText} disabled={disabled} onPress={onPress} />}
    >
      <Image source={picture} resizeMode="contain" style={styles.picture} />
      {title && <Text style={[textTheme.describeTitle, styles.text]}>{title}</Text>}
      <Text style={[textTheme.describeSubTitle, styles.text]}>{text}</Text>
    </Page>
  );
}

/**
 * The picture is fitted into its 96-point square without being cropped.
 */
const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 40 },
  picture: { width: 96, height: 96 },
  text: { textAlign: 'center' },
});
