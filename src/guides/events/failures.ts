import type { LocalizedText } from '@/core/text/text';
import { AB, ACTION_ERRORS, CLOSED, SIGNUP_ERRORS } from './copy';
import type { DetailFailure } from './eventDetail';
import type { ActionErrorCode, SignupErrorCode, StatusErrorCode } from './signup';

// The service's reasons in words. A reason that says nothing to a guest is only "that did not go through".

type Words<Code extends string> = Partial<Record<Code, LocalizedText>>;

const COMMON = { network: AB.errNetwork, rate_limited: AB.errLimited };

const SIGNUP: Words<SignupErrorCode> = {
  ...COMMON,
  ...CLOSED,
  not_found: AB.eventGone,
  duplicate: SIGNUP_ERRORS.duplicate,
  // Other answers than before came with the key of a request that the service has: the guest changed them after a lost answer.
  client_key_conflict: SIGNUP_ERRORS.arrivedBefore,
  event_changed: SIGNUP_ERRORS.datesChanged,
  invalid_dates: SIGNUP_ERRORS.datesChanged,
  dates_required: SIGNUP_ERRORS.dates,
  languages_required: SIGNUP_ERRORS.languages,
  interpreter_required: SIGNUP_ERRORS.interpreter,
  registration_required: SIGNUP_ERRORS.registration,
  agreement_required: SIGNUP_ERRORS.entries,
  invalid_contact: SIGNUP_ERRORS.entries,
  invalid_party: SIGNUP_ERRORS.entries,
  bad_request: SIGNUP_ERRORS.entries,
  too_large: SIGNUP_ERRORS.entries,
};

const ACTION: Words<ActionErrorCode> = {
  ...COMMON,
  not_found: AB.statusGone,
  full: ACTION_ERRORS.full,
  past: ACTION_ERRORS.past,
  closed: ACTION_ERRORS.closed,
  event_changed: ACTION_ERRORS.changed,
};

const DETAIL: Words<DetailFailure> = { network: AB.errNetwork, not_found: AB.eventGone };
const STATUS: Words<StatusErrorCode> = { ...COMMON, not_found: AB.statusGone };

export const signupErrorCopy = (code: SignupErrorCode): LocalizedText => SIGNUP[code] ?? AB.errGeneric;
export const actionErrorCopy = (code: ActionErrorCode): LocalizedText => ACTION[code] ?? AB.errGeneric;
export const detailErrorCopy = (code: DetailFailure): LocalizedText => DETAIL[code] ?? AB.errGeneric;
export const statusErrorCopy = (code: StatusErrorCode): LocalizedText => STATUS[code] ?? AB.errGeneric;
