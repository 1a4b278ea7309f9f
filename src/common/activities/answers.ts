import { S } from '../../texts/l10n'

/** The answers to an invitation. */
export const ANSWERS = {
  yes: S.meetingItem_label_rsvpYes,
  no: S.meetingItem_label_rsvpNo,
  may_be: S.meetingItem_label_rsvpMaybe,
  undefined: S.meetingItem_label_rsvpNoResponse,
}
