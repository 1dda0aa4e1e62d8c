// Additive particles: overlapping ones get brighter.
#pragma like Particle
#pragma blend add
