/** Only the parts of the library that RSA needs. The complete library would take up a tenth of the bundle. */
declare module 'node-forge/lib/forge' {
  import forge from 'node-forge';
  export default forge;
}
declare module 'node-forge/lib/rsa';
