import { StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ModalLayer } from '../../app/widgets/overlay/ModalLayer';
import { FirstTimePageView } from './FirstTimePageView';
import type { ProfileGuide } from './ProfileGuide';

interface ProfileGuideViewProps {
  guide: ProfileGuide;
  isNewAccount: boolean;
  firstTimeViewPage: number;
}

/** Lies over the home tab until the new account has a profile. */
export function ProfileGuideView({ guide, isNewAccount, firstTimeViewPage }: ProfileGuideViewProps) {
  const { strings } = useDynamicsContext().language;
  return (
    <ModalLayer visible={isNewAccount} label={strings('mine_info')} style={styles.layer}>
      <FirstTimePageView
        page={firstTimeViewPage}
        onSkipClick={guide._onClickSkipFirstView}
        onLastClick={guide._onClickLastFirstView}
        onNextClick={guide._onClickNextFirstView}
      />
    </ModalLayer>
  );
}

const styles = StyleSheet.create({ layer: { alignItems: 'stretch' } });
