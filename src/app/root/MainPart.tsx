import { ScreenStack } from '../navigation/ScreenStack';
import { mainRoutes } from './mainRoutes';

/** The part after the login. */
export default function MainPart() {
  return <ScreenStack routes={mainRoutes} />;
}
