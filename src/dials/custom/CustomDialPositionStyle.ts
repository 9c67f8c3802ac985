/** Positions of the time on a custom watch face. */
export const CustomDialPositionStyle = {
  default_position: 0,
  left_center_position: 1,
  left_bottom_position: 2,
  center_top_position: 3,
  center_position: 4,
  center_bottom_position: 5,
  right_top_position: 6,
  right_center_position: 7,
  right_bottom_position: 8,
} as const;

export type CustomDialPositionStyle = (typeof CustomDialPositionStyle)[keyof typeof CustomDialPositionStyle];
