/** From this access level on, an account may use the staff's tools. */
export const ADMIN_ACCESS = 900;
