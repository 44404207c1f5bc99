/*
 * Lists the message, template, report and e-mail commands with their change notifications, and
 * adds two small services for alerts and for turning HTML into a PDF. The commands of
 * MessagesService are given by number alone; the other two services name their request records.
 */
import { bytes, code, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { command, commandService, notification } from '../command-service';

export class AlertMessage extends record({ type: code(1), text: text(2) }) {}
export class HtmlToPdfRequest extends record({ text: text(1) }) {}
/**
 * The file itself is in data as raw bytes; size travels beside it as a separate number.
 */
export class PdfDocument extends record({ data: bytes(1), size: uint(2) }) {}

/**
 * Commands and notifications take their numbers from one range: 605, 611 and 613 look free among
 * the commands but belong to notifications. Check both groups before giving a new entry a number.
 */
export class MessagesService extends commandService({
  messageSend: command(600),
  messageUpdate: command(601),
  messageGet: command(602),
  messageSelect: command(603),
  messageGetBody: command(604),
  messageCreateTemplate: command(606),
  messageGetTemplate: command(607),
  messageUpdateTemplate: command(608),
  messageSelectTemplate: command(609),
  messageDeleteTemplate: command(610),
  messageGetMy: command(612),
  messageSetTemplateDelivery: command(614),
  messageGetTemplateDelivery: command(615),
  messageSelectTemplateNames: command(616),
  messageSendAccountStatement: command(617),
  messageSendAccountHistoryReport: command(618),
  messageSendInstrumentsChanges: command(619),
  messageSendApaReports: command(620),
  emailSend: command(621),
  onMessageChanged: notification(605),
  onMessageTemplateChanged: notification(611),
  onMessageEmail: notification(613),
}) {}

export class AlertsService extends commandService({
  alertsSend: command(1370, AlertMessage, ['type!', 'text!']),
}) {}

export class HtmlToPdfService extends commandService({
  convertHtmlToPdf: command(1500, HtmlToPdfRequest, ['text!'], PdfDocument),
}) {}
