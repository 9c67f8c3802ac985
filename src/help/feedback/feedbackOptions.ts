import { Strings } from '../../i18n/lookup';

/** A product that feedback can be about. */
export interface FeedbackDeviceBean {
  id: number;
  deviceName: string;
  deviceType: string;
  /** By which the helpdesk knows it. */
  deviceModel: string;
  deviceBrand: string;
  isSelected: boolean;
}

export interface FeedbackSuggestBean {
  suggestType: 'SuggestionTowardProduct' | 'SuggestionTowardCallCenter' | 'SuggestionOtherComplaint';
  suggestValue: string;
  isSelected: boolean;
}

/** An issue, and the field of the helpdesk's form that records it. */
export interface CategoryItemBean {
  id: number;
  tag_id1: number | string;
  tag_value1: string;
  content: string;
  categoryItemName: string;
  isSelected: boolean;
}

/** Issues of one kind. */
export interface FeedbackCategorySection {
  key: string;
  title: string;
  /** Empty while the section is collapsed. */
  data: CategoryItemBean[];
  isShow: boolean;
}

interface ProductResponse {
  name: string;
  deviceType: string;
  model: string;
  brand: string;
}

export function _onParseDeviceList(products: readonly ProductResponse[]): FeedbackDeviceBean[] {
  return products.map(({ name, deviceType, model, brand }, id) => ({
    id,
    deviceName: name,
    deviceType,
    deviceModel: model,
    deviceBrand: brand,
    isSelected: false,
  }));
}

interface IssueResponse extends Pick<CategoryItemBean, 'tag_id1' | 'tag_value1' | 'content'> {
  title: string;
}

/** Issues of one title may lie apart in the reply: they stand where the first of them does. */
export function _onParseCategory(issues: readonly IssueResponse[]): FeedbackCategorySection[] {
  const titles = [...new Set(issues.map(({ title }) => title))];
  return titles.map((title, index) => ({
    key: String(index),
    title,
    isShow: false,
    data: issues
      .filter((issue) => issue.title === title)
      .map(({ tag_id1, tag_value1, content }, id) => ({
        id,
        tag_id1,
        tag_value1,
        content,
        categoryItemName: content,
        isSelected: false,
      })),
  }));
}

export const getSuggestions = (): FeedbackSuggestBean[] => [
  {
    suggestType: 'SuggestionTowardProduct',
    suggestValue: Strings('product_suggestion'),
    isSelected: false,
  },
  {
    suggestType: 'SuggestionTowardCallCenter',
    suggestValue: Strings('service_suggestion'),
    isSelected: false,
  },
  { suggestType: 'SuggestionOtherComplaint', suggestValue: Strings('other_suggestions'), isSelected: false },
];

/** The rows with only the chosen one marked. */
export function selectOnly<Row extends { isSelected: boolean }>(
  rows: readonly Row[],
  selectedRow: Row,
): Row[] {
  return rows.map((row) => ({ ...row, isSelected: row === selectedRow }));
}
