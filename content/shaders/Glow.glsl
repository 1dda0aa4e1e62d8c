// Particles that are light themselves: where several meet it gets brighter.
#pragma like Particle
#pragma blend add
