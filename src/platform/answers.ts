export interface PhoneAnswers {
  location?: string
}
