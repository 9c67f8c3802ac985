import { Strings } from '../../i18n/lookup';

/** A product that the feedback can be about. */
export interface FeedbackDeviceBean {
  id: number;
  deviceName: string;
  deviceType: string;
  /** The helpdesk's name of the product. */
  deviceModel: string;
  deviceBrand: string;
  isSelected: boolean;
}

export interface FeedbackSuggestBean {
  suggestType: 'SuggestionTowardProduct' | 'SuggestionTowardCallCenter' | 'SuggestionOtherComplaint';
  suggestValue: string;
  isSelected: boolean;
}

/** An issue, with the ID and value of the helpdesk's form field for it. */
export interface CategoryItemBean {
  id: number;
  tag_id1: number | string;
  tag_value1: string;
  content: string;
  categoryItemName: string;
  isSelected: boolean;
}

/** A group of issues. */
export interface FeedbackCategorySection {
  key: string;
  title: string;
  /** Empty if the section is collapsed. */
  data: CategoryItemBean[];
  isShow: boolean;
}

interface ProductResponse {
  name: string;
  deviceType: string;
  model: string;
  brand: string;
}

/** Converts the products in the helpdesk's response. */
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

/** Groups issues by their title. The groups are in the order in which the titles first appear. */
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

/** Returns the rows with only one of them selected. */
export function selectOnly<Row extends { isSelected: boolean }>(
  rows: readonly Row[],
  selectedRow: Row,
): Row[] {
  return rows.map((row) => ({ ...row, isSelected: row === selectedRow }));
}
