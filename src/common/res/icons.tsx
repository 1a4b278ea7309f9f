/** Every icon of the app under the name of what it is for. A page loads only those that it draws. */
export {
  ArrowLeft as BackIcon,
  BriefcaseBusiness as ProfessionalSectionIcon,
  Building2 as CompanyIcon,
  CircleAlert as NoticeIcon,
  CircleCheck as SuccessIcon,
  CircleX as FailureIcon,
  ClipboardList as RequirementSectionIcon,
  Eye as ShowPasswordIcon,
  EyeOff as HidePasswordIcon,
  FileText as OtherSectionIcon,
  Lock as InternalSectionIcon,
  MapPin as LocationSectionIcon,
  MessageSquare as CommunicationSectionIcon,
  Share2 as SocialSectionIcon,
  Signpost as SourceSectionIcon,
  X as CloseIcon,
} from 'lucide-react'
