export { WechatCustomerServiceScreen as default } from '@/account/WechatCustomerServiceScreen';
