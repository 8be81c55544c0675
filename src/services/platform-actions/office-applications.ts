/*
 * Decides whether a search result opens in an office application, and starts such an application
 * for a new document. Both ways pick an entry of the table below, build a command for the platform
 * and pass it to run, which turns complaints into errors. A failed command never reaches the
 * caller as an error: the result keeps its web address, or the answer is false.
 */
import { join } from 'node:path';
import type { Host } from '#host/host.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { OpenableResult } from './contract.ts';

/** Longer than this, and the user would rather have the document in the browser. */
const PROBE_LIMIT_MS = 250;
/**
 * Starting an application may take twenty times as long as the probe, because here the user has
 * asked for the application itself.
 */
const LAUNCH_LIMIT_MS = 5000;

const logger = tagged('platform-actions');

interface OfficeApplication {
  /**
   * Together with ":ofe|u|" this has to match a prefix that safeOpenURL allows, or the address
   * made from it is refused.
   */
  scheme: string;
  name: string;
  macName: string;
  /** The name of its automation object on Windows. */
  automation: string;
  /** Adds an empty document to the automation object. */
  addDocument: string;
  /**
   * A file in the resources that come with the application; the command for macOS opens it, the
   * one for Windows doesn't use it.
   */
  template: string;
}

const word: OfficeApplication = {
  scheme: 'ms-word',
  name: 'Word',
  macName: 'Microsoft Word',
  automation: 'Word.Application',
  addDocument: '$app.Documents.Add() | Out-Null',
  template: 'Word.dotm',
};
const excel: OfficeApplication = {
  scheme: 'ms-excel',
  name: 'Excel',
  macName: 'Microsoft Excel',
  automation: 'Excel.Application',
  addDocument: '$app.Workbooks.Add() | Out-Null',
  template: 'Excel.xltx',
};
const powerPoint: OfficeApplication = {
  scheme: 'ms-powerpoint',
  name: 'PowerPoint',
  macName: 'Microsoft PowerPoint',
  automation: 'PowerPoint.Application',
  addDocument: '',
  template: 'PowerPoint.potx',
};

/**
 * The keys are the ids that results carry in fileTypeInfo. A type without an entry opens by its
 * original address.
 */
const applicationsByFileType: Readonly<Record<string, OfficeApplication>> = {
  microsoft_word: word,
  microsoft_excel: excel,
  microsoft_powerpoint: powerPoint,
};

type OfficeHost = Pick<Host, 'app' | 'diagnostics'>;

/** The address by which a result opens best: in its office application, if that is installed. */
export async function chooseUrlForDesktop(
  host: OfficeHost,
  result: OpenableResult,
): Promise<string> {
  const connector = result.connectorInfo?.connectorType?.['.tag'];
  const fileType = result.fileTypeInfo?.id;
  logger.debug(
    '[transformUrlToOpenLocally] Checking to see if this result type supports being opened locally:',
    connector,
    fileType,
  );
  const application = applicationsByFileType[fileType ?? ''];
  // The probe comes last because it starts a process: results from other connectors or of other
  // types are settled without one.
  if (connector === 'microsoft' && application && (await isInstalled(host, application))) {
    logger.debug(`[transformUrlToOpenLocally] Transforming URL to open in ${application.name}`);
    return `${application.scheme}:ofe|u|${result.url}`;
  }
  logger.debug(
    '[transformUrlToOpenLocally] No valid local app found for this result, returning original URL',
  );
  return result.url;
}

/** True when a new document has been opened. */
export async function openNewDocument(host: OfficeHost, shortcutId: string): Promise<boolean> {
  const application = new Map([
    [buildSettings.newWordDocumentShortcut, word],
    [buildSettings.newExcelWorkbookShortcut, excel],
    [buildSettings.newPowerPointPresentationShortcut, powerPoint],
  ]).get(shortcutId);
  // Stays undefined for an unknown shortcut and for Linux, and both answer false without running
  // anything.
  const command = application && launchCommand(host.app, application);
  if (!command) return false;
  try {
    await run(host, command, LAUNCH_LIMIT_MS);
    return true;
  } catch (error) {
    const text = `Failed to run local launch command for shortcut UUID: ${shortcutId}`;
    // The remote log gets the shortcut alone; the error, which can hold the output of the command,
    // goes to the local log.
    logger.errorRemoteNoPii(text);
    logger.errorLocal(text, error);
    return false;
  }
}

type Command = readonly [program: string, ...args: string[]];

function launchCommand(app: OfficeHost['app'], office: OfficeApplication): Command | undefined {
  switch (app.platform) {
    case 'win32': {
      // An automation object starts without a window, so it is made visible before the document is
      // added. For Excel the last step is $app.Workbooks.Add().
      const script = `$app = New-Object -ComObject ${office.automation}; $app.Visible = $true; ${office.addDocument}`;
      return ['powershell.exe', '-NoProfile', '-Command', script];
    }
    case 'darwin': {
      const template = join(
        app.resourcesPath,
        'extra-resources/office-doc-templates',
        office.template,
      );
      // For Word this amounts to open -a "Microsoft Word" followed by the path of Word.dotm.
      return ['open', '-a', office.macName, template];
    }
    case 'linux':
      return undefined;
  }
}

/** Unsure means no: then the document opens in the browser. */
async function isInstalled(host: OfficeHost, office: OfficeApplication): Promise<boolean> {
  // Windows is asked for the registration of the automation object, which starts nothing. On macOS
  // the probe does start the application, and -g keeps it in the background.
  const commands: Record<string, Command> = {
    win32: ['reg.exe', 'query', `HKEY_CLASSES_ROOT\\${office.automation}\\CLSID`],
    darwin: ['open', '-g', '-a', office.macName],
  };
  // Linux has no entry, so nothing counts as installed there.
  const command = commands[host.app.platform];
  if (!command) return false;
  try {
    await run(host, command, PROBE_LIMIT_MS);
    logger.debug('[checkIfAppIsInstalled] Check command was successful, app is installed');
    return true;
  } catch (error) {
    logger.debug('[checkIfAppIsInstalled] Check command failed, app is NOT installed', error);
    return false;
  }
}

/** Commands that complain count as failed, whatever they end with. */
async function run(host: OfficeHost, [program, ...args]: Command, timeoutMs: number) {
  const { stdout, stderr } = await host.diagnostics.run(program, args, { timeoutMs });
  // A command that ends well but writes to stderr throws here, so isInstalled answers false and
  // openNewDocument reports a failed launch.
  if (stderr) throw new Error(stderr);
  return stdout;
}
