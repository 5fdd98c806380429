import { type Lang, pickStr, T4 } from '@/core/text/text';

const AI_ERROR = {
  auth: T4(
    'AI の利用に必要な認証を確認できませんでした。もう一度お試しください。',
    'Could not verify AI authentication. Please try again.',
    '無法確認 AI 服務的驗證，請再試一次。',
    '无法确认 AI 服务的验证，请重试。',
  ),
  network: T4(
    'AI サービスに接続できませんでした。通信を確認して、もう一度お試しください。',
    'Could not reach the AI service. Check your connection and try again.',
    '無法連線到 AI 服務。請檢查網路連線後再試一次。',
    '无法连接到 AI 服务。请检查网络连接后重试。',
  ),
  rate: T4(
    'AI の利用回数の上限に達しました。しばらくしてからお試しください。',
    'The AI request limit was reached. Please try again later.',
    '已達 AI 服務的使用上限，請稍後再試。',
    '已达 AI 服务的使用上限，请稍后重试。',
  ),
  large: T4(
    'この計画は大きすぎて AI サービスに送れません。入力を短くして、もう一度お試しください。',
    'This plan is too large to send to the AI service. Shorten the input and try again.',
    '這份計畫太大，無法傳送到 AI 服務。請縮短輸入內容後再試一次。',
    '这份计划太大，无法发送到 AI 服务。请缩短输入内容后重试。',
  ),
  unavailable: T4(
    'AI サービスは現在利用できません。しばらくしてからお試しください。',
    'The AI service is currently unavailable. Please try again later.',
    'AI 服務目前無法使用，請稍後再試。',
    'AI 服务目前无法使用，请稍后重试。',
  ),
  empty: T4(
    'AI サービスの返答が空でした。もう一度お試しください。',
    'The AI service returned an empty response. Please try again.',
    'AI 服務沒有傳回內容，請再試一次。',
    'AI 服务没有返回内容，请重试。',
  ),
};

export type AiErrorKind = keyof typeof AI_ERROR;

export const aiError = (kind: AiErrorKind, lang: Lang): string => pickStr(AI_ERROR[kind], lang);
