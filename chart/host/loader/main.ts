/*
 * Starts loading the engine as soon as this script runs.
 */
import { Loader } from './loader';

new Loader(window).start();
