import { bodyOf, type Call, json, type Reply } from '../reply';
import { type Account, accountOf, deleteAccount } from './accounts';

/** A database function: takes its named arguments and who calls it; throws a `Refusal` when it declines. */
export type DatabaseFunction = (named: Record<string, unknown>, caller: Account) => unknown;

/** The error that a client sees in place of data. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 'P0001',
  ) {
    super(message);
  }
}

const FUNCTIONS: Record<string, DatabaseFunction> = {
  delete_my_account: (_named, caller) => {
    deleteAccount(caller);
    return true;
  },
};

/** The hosted backend's functions, called by name. */
export function functions(call: Call): Reply {
  const name = call.path.split('/').at(-1) ?? '';
  const run = Object.hasOwn(FUNCTIONS, name) ? FUNCTIONS[name] : undefined;
  if (!run) return failed(404, 'PGRST202', `Could not find the function public.${name} in the schema cache`);
  const caller = accountOf(call);
  if (!caller) return failed(401, 'PGRST301', 'JWT expired');
  try {
    return json(run(bodyOf(call), caller) ?? null);
  } catch (error) {
    if (error instanceof Refusal) return failed(400, error.code, error.message);
    throw error;
  }
}

const failed = (status: number, code: string, message: string): Reply => json({ code, message, details: null, hint: null }, status);
