/** Whether somebody has the screen read out. It draws the view anew when that changes. */
export type UseScreenReader = () => boolean;
