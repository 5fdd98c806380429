/** Whether the app was opened to look at its controls instead of being used. */
export const opensGallery: boolean = false;
