/** Fixed when the app is built, so that the browser's build leaves out what only phones need, and the other way round. */
export const isPhone = import.meta.env.MODE === 'phone'
