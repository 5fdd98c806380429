/** Whether the app was opened to look at its controls instead of being used: at the address ending in "#gallery". */
export const opensGallery: boolean = location.hash === '#gallery';
