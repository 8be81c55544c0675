import type { IntlShape } from 'react-intl';
import type { MediaEdit } from '#api/records/media-edit.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { isRefusal } from '#api/send-queue.ts';
import { getp } from '#mesh/services.ts';
import { sleep } from '#runtime/sleep.ts';
import { CircleCheck } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  hideSnackbar,
  type SnackbarOptions,
  showSnackbar,
} from '#ui/design/snackbar/show-snackbar.tsx';
import { callForWholeTeam } from '#ui/page/folders/folders.ts';

export interface SaveRequest {
  file: { file_id?: string; url?: string };
  fileName: string;
  edit: MediaEdit;
  /** The path of the new file. Without it, the old file is replaced. */
  copyPath: string | undefined;
}

export type EditErrorType = 'OVER_QUOTA' | 'ON_GOING_EDITING_JOB';

export class SaveError extends Error {
  override readonly name = 'SaveError';
  readonly errorType: EditErrorType | undefined;

  constructor(reason: string) {
    super(`The edit wasn't saved: ${reason}`);
    this.errorType = editErrorTypeFromReason(reason);
  }
}

export function editErrorTypeFromReason(reason: string): EditErrorType | undefined {
  if (reason === 'over_quota') return 'OVER_QUOTA';
  return reason === 'in_progress' ? 'ON_GOING_EDITING_JOB' : undefined;
}

/** Milliseconds from one question for a job to the next. */
const pause = 500;

/**
 * Lets the cloud cut a recording. Notices of the window tell how it goes, so that also who has left the editor
 * hears of its end. Fails with a `SaveError`.
 */
export async function saveEdit(request: SaveRequest, intl: IntlShape): Promise<void> {
  const { fileName, copyPath } = request;
  const isCopy = copyPath !== undefined;
  const hide = intl.formatMessage({ id: 'vcNtoG', defaultMessage: 'Hide' });
  const title = intl.formatMessage(
    isCopy
      ? { id: 'yZx7pP', defaultMessage: 'Saving a copy of <b>{fileName}</b>...' }
      : { id: 'IiApYH', defaultMessage: 'Saving changes to <b>{fileName}</b>...' },
    { fileName, b: bold },
  );
  const showProgressBar = intl.formatMessage({ id: 'qCkn8L', defaultMessage: 'Save in progress' });
  showNotice({ title, showProgressBar }, hide);
  try {
    const path = await runJob(request);
    const parts = path.split('/');
    const folderName = parts.at(-2);
    const message = !isCopy
      ? { id: 'mY6DLD', defaultMessage: 'Saved changes to <b>{fileName}</b>' }
      : folderName
        ? { id: 'IkJzmj', defaultMessage: 'Saved <b>{fileName}</b> to <b>{folderName}</b>' }
        : { id: 'eSwxni', defaultMessage: 'Saved <b>{fileName}</b> to your Havlund' };
    const names = { fileName: parts.at(-1) || fileName, folderName };
    const close = intl.formatMessage({ id: 'Eg7HDm', defaultMessage: 'Close' });
    showNotice(
      {
        title: intl.formatMessage(message, { ...names, b: bold }),
        accessory: <UIIcon src={CircleCheck} size="small" />,
      },
      isCopy ? hide : close,
    );
  } catch (error) {
    hideSnackbar();
    throw error instanceof SaveError ? error : new SaveError('unknown');
  }
}

/** For who has left the editor, where a dialog would say more. */
export function tellOfFailure(intl: IntlShape): void {
  showNotice(
    { title: intl.formatMessage({ id: 'CaZjc7', defaultMessage: 'Can’t save the changes' }) },
    intl.formatMessage({ id: 'Eg7HDm', defaultMessage: 'Close' }),
  );
}

const bold = (parts: React.ReactNode[]) => <b>{parts}</b>;

function showNotice(notice: SnackbarOptions, label: string): void {
  const buttons = [{ label, onClick: () => hideSnackbar() }];
  showSnackbar({ ...notice, timeoutMs: 0, buttons, hideCloseButton: true, takesFocus: false });
}

/** Gives the path of what was written. */
async function runJob({ file, edit, copyPath }: SaveRequest): Promise<string> {
  const api = getp('hvk-api');
  const where = await callForWholeTeam();
  const { trim, crop, rotate, horizontalFlip } = edit;
  const job: RouteArgument<'filesMediaTranscode'> = {
    file,
    edit: { trim, rotate, horizontalFlip, ...(crop && { crop }) },
    target: copyPath === undefined ? { '.tag': 'original' } : { '.tag': 'copy', path: copyPath },
  };
  let answer = await api.callApiV2('filesMediaTranscode', job, ...where);
  const { async_job_id = '' } = answer['.tag'] === 'async_job_id' ? answer : {};
  while (answer['.tag'] === 'async_job_id' || answer['.tag'] === 'in_progress') {
    await sleep(pause);
    // The cloud goes on with the job while it can't be reached. Who heard that it has failed would cut twice.
    answer = await api
      .callApiV2('filesMediaTranscode', { async_job_id }, ...where)
      .catch((error: unknown) => {
        if (isRefusal(error)) throw error;
        return { '.tag': 'in_progress' as const };
      });
  }
  if (answer['.tag'] === 'complete') return answer.metadata?.path_display ?? '';
  throw new SaveError((answer['.tag'] === 'failed' && answer.error_reason) || 'unknown');
}
