export { PhotoSolverHistoryScreen as default } from '@/photo/solver/PhotoSolverHistoryScreen';
