// As Unlit, but one can see through it.
#pragma like Unlit
#pragma queue 3000
#pragma blend alpha
