import { T4 } from '@/core/text/text';
import { WORDS } from '@/core/text/words';

export type ChatErrorKind = 'auth' | 'account' | 'network' | 'off' | 'rate' | 'gone' | 'stale' | 'unavailable';

export const CHAT_ERRORS = {
  auth: T4(
    'ログインを確認できませんでした。設定からもう一度ログインしてください。',
    'We could not confirm your sign-in. Please sign in again from Settings.',
    '無法確認你的登入狀態。請到設定重新登入。',
    '无法确认你的登录状态。请到设置重新登录。',
  ),
  account: T4(
    'ガイドとのやり取りには Google でのログインが必要です。設定でアカウントを連携してください。',
    'Talking with a guide needs a Google sign-in. Link your account in Settings.',
    '與嚮導對話需要以 Google 登入。請到設定連結帳號。',
    '与向导对话需要用 Google 登录。请到设置关联账号。',
  ),
  network: T4(
    'ネットワークにつながりません。電波の届く場所でもう一度お試しください。',
    'Could not reach the network. Try again where you have signal.',
    '無法連上網路。請在有訊號的地方再試一次。',
    '无法连接网络。请在有信号的地方再试一次。',
  ),
  off: T4('いまはメッセージを利用できません。', 'Messages are not available right now.', '目前無法使用訊息。', '目前无法使用消息。'),
  rate: T4(
    '短い時間に多くのメッセージが送られました。少し待ってください。',
    'Too many messages in a short time. Please wait a little.',
    '短時間內訊息過多，請稍候。',
    '短时间内消息过多，请稍候。',
  ),
  gone: T4('この会話は見つかりませんでした。', 'This conversation could not be found.', '找不到這段對話。', '找不到这段对话。'),
  stale: T4(
    '自動翻訳の説明が新しくなりました。アプリを更新してから、もう一度お試しください。',
    'The wording for auto-translation has changed. Update the app, then try again.',
    '自動翻譯的說明已更新。請更新 App 後再試一次。',
    '自动翻译的说明已更新。请更新应用后再试一次。',
  ),
  unavailable: T4(
    'メッセージを読み込めませんでした。もう一度お試しください。',
    'Could not load messages. Please try again.',
    '無法載入訊息，請再試一次。',
    '无法加载消息，请再试一次。',
  ),
} satisfies Record<ChatErrorKind, unknown>;

export const CHAT_COPY = {
  title: T4('メッセージ', 'Messages', '訊息', '消息'),
  sub: T4(
    '参加や集合について、ガイドに聞けます。',
    'Ask your guide about joining or meeting arrangements.',
    '向嚮導詢問參加與集合事宜。',
    '向向导询问参加与集合事宜。',
  ),
  async: T4(
    '返事はすぐには届きません。ガイドは山に出ていることが多く、戻ってから返信します。',
    'Replies are not immediate. Guides are often on the mountain and answer once they are back.',
    '回覆不會立即送達。嚮導常在山上，下山後才會回覆。',
    '回复不会立即送达。向导常在山上，下山后才会回复。',
  ),
  urgent: T4(
    'いますぐ助けが必要なときは、ここで返事を待たずに110番か119番へ電話してください。',
    'If you need help right now, call 110 or 119 — do not wait for a reply here.',
    '如果現在就需要救助，請撥打 110 或 119，不要在這裡等回覆。',
    '如果现在就需要救助，请拨打 110 或 119，不要在这里等回复。',
  ),
  none: T4('会話はまだありません。', 'No conversations yet.', '還沒有對話。', '还没有对话。'),
  start: T4('ガイドにメッセージを送る', 'Message a guide', '傳訊息給嚮導', '给向导发消息'),
  guideInbox: T4('ガイド用の受信箱', 'Guide inbox', '嚮導收件匣', '向导收件箱'),
  guideInboxHint: T4(
    'ブラウザーで開きます。ガイドのアカウントでログインすると、参加者に返信できます。',
    'Opens in your browser. Sign in with your guide account to reply to participants.',
    '會在瀏覽器中開啟。以嚮導帳號登入，即可回覆參加者。',
    '会在浏览器中打开。用向导账号登录，即可回复参加者。',
  ),
  pickTitle: T4('どのガイドに送りますか？', 'Which guide do you want to message?', '要傳訊息給哪位嚮導？', '要给哪位向导发消息？'),
  noGuides: T4(
    'メッセージを送れるガイドがいません。',
    'No guides are available to message.',
    '目前沒有可傳訊息的嚮導。',
    '目前没有可发消息的向导。',
  ),
  back: T4('一覧に戻る', 'Back to list', '返回列表', '返回列表'),
  placeholder: T4('自分の言葉で書いてください', 'Write in your own language', '用你自己的語言書寫', '用你自己的语言书写'),
  send: T4('送信', 'Send', '傳送', '发送'),
  translating: T4('翻訳中…', 'Translating…', '翻譯中…', '翻译中…'),
  untranslated: T4(
    '翻訳できませんでした。書いたとおりに届いています。',
    'Could not translate. It was delivered as written.',
    '無法翻譯，已照原文送達。',
    '无法翻译，已按原文送达。',
  ),
  deliveredAs: T4('届いた文章', 'Delivered as', '送達內容', '送达内容'),
  autoTranslation: T4('自動翻訳', 'Auto-translation', '自動翻譯', '自动翻译'),
  senderOff: T4(
    '相手は自動翻訳を使っていません。原文だけです。',
    'They are not using auto-translation. This is the original only.',
    '對方未使用自動翻譯，這裡只有原文。',
    '对方未使用自动翻译，这里只有原文。',
  ),
  trTitle: T4('自動翻訳を使いますか？', 'Use auto-translation?', '要使用自動翻譯嗎？', '要使用自动翻译吗？'),
  trBody: T4(
    'オンにすると、書いた文章がそのまま届き、その下にガイドの言語の翻訳が付きます。翻訳のために、文章を翻訳サービス（DeepL、ドイツ）へ送ります。いつでも切り替えられます。',
    'With this on, what you write arrives exactly as you wrote it, with a translation into the guide’s language underneath. Translating means sending the text to a translation service (DeepL, Germany). You can switch it any time.',
    '開啟後，你寫的內容會原封不動送達，下方附上嚮導語言的譯文。翻譯時會把內容傳給翻譯服務（DeepL，德國）。隨時可以切換。',
    '开启后，你写的内容会原封不动送达，下方附上向导语言的译文。翻译时会把内容发给翻译服务（DeepL，德国）。随时可以切换。',
  ),
  trYes: T4('オンにする', 'Turn it on', '開啟', '开启'),
  trNo: T4('今はしない', 'Not now', '暫時不要', '暂时不要'),
  trOn: T4('自動翻訳: オン', 'Auto-translation: on', '自動翻譯：開', '自动翻译：开'),
  trOff: T4('自動翻訳: オフ', 'Auto-translation: off', '自動翻譯：關', '自动翻译：关'),
  trTurnOff: T4('オフにする', 'Turn off', '關閉', '关闭'),
  trTurnOn: T4('オンにする', 'Turn on', '開啟', '开启'),
  booking: T4('予約について', 'About a booking', '關於預約', '关于预约'),
  enquiry: T4('問い合わせ', 'Enquiry', '詢問', '咨询'),
  closed: T4('この会話は保管済みです。', 'This conversation is archived.', '這段對話已封存。', '这段对话已存档。'),
  originalOnly: T4(
    'メッセージは書いたとおりに届きます。いまは自動翻訳を利用できません。',
    'Messages send as written. Auto-translation is currently unavailable.',
    '訊息會照原文送出。目前無法使用自動翻譯。',
    '消息会按原文发送。目前无法使用自动翻译。',
  ),
  first: T4('最初のメッセージを書いてください。', 'Write the first message.', '寫下第一則訊息。', '写下第一条消息。'),
  loading: T4('読み込み中…', 'Loading…', '載入中…', '加载中…'),
  retry: WORDS.retry,
  meanwhile: T4(
    'その間は、ガイドのプロフィールから連絡できます。',
    'You can contact a guide through their profile meanwhile.',
    '在此期間，你可以透過嚮導的個人頁面聯絡他們。',
    '在此期间，你可以通过向导的个人页面联系他们。',
  ),
  viewGuides: T4('ガイドを見る', 'View guides', '查看嚮導', '查看向导'),
  settings: T4('設定とアカウント', 'Settings and account', '設定與帳號', '设置与账号'),
};
