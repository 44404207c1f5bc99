import { command, commandService } from '../command-service';

// prettier-ignore
export class DatabaseReportService extends commandService({
  databasereportGetreports: command(550),
  databasereportExecutereport: command(551),
}) {}
