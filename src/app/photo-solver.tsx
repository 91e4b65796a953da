export { PhotoSolverScreen as default } from '@/photo/solver/PhotoSolverScreen';
