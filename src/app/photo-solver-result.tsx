export { PhotoSolverResultScreen as default } from '@/photo/solver/PhotoSolverResultScreen';
