import type { Observable } from 'rxjs';

export interface WorkerRecord {
  name: string;
  isRunning: boolean;
  restartCount: number;
  /** Newest first. */
  exitCodes: number[];
}

export interface WorkerHealthService {
  getWorkerHealth(): Promise<WorkerRecord[]>;
  listenForWorkerHealth(): Observable<WorkerRecord[]>;
  /** For developers. False when the request is ignored. */
  crashWorker(workerName: string): Promise<boolean>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-worker-health': WorkerHealthService;
  }
}
