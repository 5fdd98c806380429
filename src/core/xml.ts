export const XML_HEAD = '<?xml version="1.0" encoding="UTF-8"?>';
export const GPX_NAMESPACE = 'http://www.topografix.com/GPX/1/1';

/** Text as it may stand between two tags. */
export const escapeXml = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');
