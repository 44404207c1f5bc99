// The form comes together with its outcome, or somebody would register twice.
export { SeminarSuccessComponent } from './seminar-success.component';
export { SeminarComponent } from './seminar.component';
