import type { Notifications } from './contract';

export type { Notice, NoticeResponse, Permission } from './contract';

export const notifications = {} as Notifications;
