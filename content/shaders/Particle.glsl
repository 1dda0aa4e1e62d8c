// One textured quad per particle, tinted by its colour.
#pragma like Canvas
#pragma queue 3100
