/** The kinds of physical terminals, as the setting `tpe_model` names them. */
export type TpeModel = 'worldline_tim' | 'nexi_opi' | 'yavin_local';
