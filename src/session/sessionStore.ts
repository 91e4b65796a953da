import { configureStore } from '@reduxjs/toolkit';
import { useDispatch, useSelector } from 'react-redux';
import { authReducer, sessionExpired } from './authSlice';
import { connectSessionStore } from './authenticatedFetch';

export const store = configureStore({ reducer: { auth: authReducer } });

connectSessionStore({
  readAccessToken: () => store.getState().auth.accessToken,
  readUserId: () => store.getState().auth.user?.id,
  expireSession: () => store.dispatch(sessionExpired()),
});

export type SessionStoreState = ReturnType<typeof store.getState>;

export const useAppSelector = useSelector.withTypes<SessionStoreState>();
export const useAppDispatch = useDispatch.withTypes<typeof store.dispatch>();
