import type { FirstTimePage } from './FirstTimePage';
import type { SelectInfoData } from './selectInfoData';

/** Props of all pages of the guide: the values entered so far, and the model that changes them. */
export interface GuidePageProps {
  values: SelectInfoData;
  model: FirstTimePage;
}
