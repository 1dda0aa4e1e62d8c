// One picture for each particle, in its colour.
#pragma like Canvas
#pragma queue 3100
