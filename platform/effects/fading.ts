/** Props for controls that fade out by themselves. `app/index.html` keeps them visible while one has the keyboard focus. */
export const FADING = { dataSet: { fading: '' } };
