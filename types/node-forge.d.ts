/** The parts of the library that RSA needs; the whole of it would fill a tenth of the bundle. */
declare module 'node-forge/lib/forge' {
  import forge from 'node-forge';
  export default forge;
}
declare module 'node-forge/lib/rsa';
