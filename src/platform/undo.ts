/** Takes back a registration. Calling it a second time does nothing. */
export type Undo = () => void;
