/*
 * Connects the state of the home screen with the pages of the guide. The page number and flags
 * come in as props, the taps go to ProfileGuide, and the state that it changes returns here as new
 * props.
 */
import { StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ModalLayer } from '../../app/widgets/overlay/ModalLayer';
import { FirstTimePageView } from './FirstTimePageView';
import type { ProfileGuide } from './ProfileGuide';

interface ProfileGuideViewProps {
  guide: ProfileGuide;
  isNewAccount: boolean;
  firstTimeViewPage: number;
  /**
   * True while the entered values are being uploaded. Skipping uploads in the background and
   * doesn't set it.
   */
  isSavingProfile: boolean;
}

/** Covers the home tab until the new account has a profile. */
export function ProfileGuideView(props: ProfileGuideViewProps) {
  const { guide, isNewAccount, firstTimeViewPage, isSavingProfile } = props;
  const { strings } = useDynamicsContext().language;
  // Dismissing the layer goes back one page instead of closing the guide, and does nothing on the
  // first page.
  return (
    <ModalLayer
      visible={isNewAccount}
      label={strings('mine_info')}
      onDismiss={guide._onClickLastFirstView}
      style={styles.layer}
    >
      <FirstTimePageView
        page={firstTimeViewPage}
        onSkipClick={guide._onClickSkipFirstView}
        onLastClick={guide._onClickLastFirstView}
        onNextClick={guide._onClickNextFirstView}
      />
      <CommonLoadingView show={isSavingProfile} mustFinish />
    </ModalLayer>
  );
}

const styles = StyleSheet.create({ layer: { alignItems: 'stretch' } });
