// As Lit, but one can see through it. What lies inside the thing itself stays hidden. Walls and furniture that fade while
// somebody stands behind them lower the opacity of their own _MainColor.
#pragma like Lit
#pragma queue 3000
#pragma blend alpha
