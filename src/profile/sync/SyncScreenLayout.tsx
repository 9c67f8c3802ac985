import { Image, type ImageSourcePropType, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FooterButton } from '../../app/widgets/FooterButton';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';

interface SyncScreenLayoutProps {
  image: ImageSourcePropType;
  title?: string;
  text: string;
  buttonText: string;
  disabled?: boolean;
  onPress: () => void;
}

/** Explains which data another service gets from the app, and has a button to connect it. */
export function SyncScreenLayout({
  image,
  title,
  text,
  buttonText,
  disabled,
  onPress,
}: SyncScreenLayoutProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <Page
      isScrollable={false}
      style={styles.page}
      footer={<FooterButton text={buttonText} disabled={disabled} onPress={onPress} />}
    >
      <Image source={image} resizeMode="contain" style={styles.image} />
      {title && <Text style={[textTheme.describeTitle, styles.text]}>{title}</Text>}
      <Text style={[textTheme.describeSubTitle, styles.text]}>{text}</Text>
    </Page>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 40 },
  image: { width: 96, height: 96 },
  text: { textAlign: 'center' },
});
