import type { FirstTimePage } from './FirstTimePage';
import type { SelectInfoData } from './selectInfoData';

/** What every page of the guide draws, and where it puts what the user chooses. */
export interface GuidePageProps {
  values: SelectInfoData;
  model: FirstTimePage;
}
