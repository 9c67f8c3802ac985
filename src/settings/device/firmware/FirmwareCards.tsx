/*
 * Shows new firmware in three cards: version and size, release notes, and tips for the
 * installation. Only the firmware is passed in, while texts, colors and icons come from the
 * context, so the cards follow the chosen language and theme. `Card` gives all three the same
 * frame and heading.
 */
import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Text } from '../../../app/widgets/Text';
import type { TranslationKey } from '../../../i18n/registers';
import type { NewFirmware } from './findNewFirmware';
import { getReleaseNotes } from './releaseNotes';

/**
 * Shown in this order. Each key also serves as the React key of its line, so it must not occur
 * twice.
 */
const tipKeys: readonly TranslationKey[] = ['ota_tip1', 'ota_tip2', 'ota_tip3', 'ota_tip4', 'ota_tip5'];

/** Describes new firmware, and what the user should do before installing it. */
export function FirmwareCards({ firmware }: { firmware: NewFirmware }) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme, textTheme } = theme.theme;
  // Each language whose id starts with 'zh' gets the Chinese release notes, and all others get the
  // English ones.
  const { strings, languageId } = language;
  // The size is in KB and is divided by 1024 for display: 2560 becomes "2.5MB". A missing size
  // counts as 0 and is shown as "0.0MB".
  const { newVersion, description, fileSize = 0 } = firmware;
  return (
    <>
      <Card title={strings('find_newversion')}>
        <View style={styles.version}>
          <Text style={textTheme.otaNewVersionTitle}>{newVersion.toUpperCase()}</Text>
          <Text style={textTheme.otaVersionTitle}>{`${(fileSize / 1024).toFixed(1)}MB`}</Text>
        </View>
      </Card>
      <Card title={strings('update_log')} icon={imageTheme.otaUpdateButtonIcon}>
        <Text style={textTheme.describeSubTitle}>
          {getReleaseNotes(languageId.startsWith('zh') ? 'chinese' : 'english', description)}
        </Text>
      </Card>
      <Card title={strings('connect_title')} icon={imageTheme.otaUpdateWaringIcon}>
        {tipKeys.map((tipKey) => (
          <Text key={tipKey} style={textTheme.describeSubTitle}>
            {strings(tipKey)}
          </Text>
        ))}
      </Card>
    </>
  );
}

interface CardProps {
  title: string;
  icon?: ImageSourcePropType;
  children: ReactNode;
}

/**
 * The heading has the role of a header, so that screen reader users can jump from card to card.
 * The background color is set here and not in `styles`, because those are created once, before the
 * theme is known.
 */
function Card({ title, icon, children }: CardProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      <View style={styles.heading}>
        {icon && <Image source={icon} style={styles.icon} />}
        <Text accessibilityRole="header" style={textTheme.describeTitle}>
          {title}
        </Text>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20, gap: 10 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  icon: { width: 24, height: 24 },
  version: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
});
