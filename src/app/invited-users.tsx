export { InvitedUsersScreen as default } from '@/account/InvitedUsersScreen';
