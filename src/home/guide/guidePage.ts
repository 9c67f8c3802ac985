import type { FirstTimePage } from './FirstTimePage';
import type { SelectInfoData } from './selectInfo';

/** What every page of the guide draws, and where it puts what the user chooses. */
export interface GuidePageProps {
  info: SelectInfoData;
  model: FirstTimePage;
}
