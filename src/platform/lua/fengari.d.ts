/** The package brings no types. It mirrors Lua's C interface, function for function. */
declare module 'fengari/src/*.js' {
  const library: any;
  export default library;
}
