// As the phone writes them and on its clock. Without a style of its own each time would come with its seconds.

export const deviceDate = (ms: number): string => new Date(ms).toLocaleDateString(undefined, { dateStyle: 'medium' });
export const deviceTime = (ms: number): string => new Date(ms).toLocaleString(undefined, { dateStyle: 'medium', timeStyle: 'short' });
