// Unlit and transparent.
#pragma like Unlit
#pragma queue 3000
#pragma blend alpha
