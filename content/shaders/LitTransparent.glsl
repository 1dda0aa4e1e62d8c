// Lit and transparent; a depth pre-pass hides the object's own inside. Walls and furniture that fade while
// somebody stands behind them lower the opacity of their own _MainColor.
#pragma like Lit
#pragma queue 3000
#pragma blend alpha
