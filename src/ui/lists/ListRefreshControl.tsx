/** Pull to refresh: a list draws it through its `refreshControl`. */
export { RefreshControl as ListRefreshControl } from 'react-native';
