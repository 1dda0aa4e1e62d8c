#pragma once

#include "engine/data/EnumNames.h"
#include "engine/maths/Color.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Random.h"
#include "engine/render/Renderer.h"

namespace engine {

enum class ParticleShape { Point, Cone, Sphere, Box };
ENUM_NAMES(ParticleShape, Point, Cone, Sphere, Box)

/// A range from which each particle draws a value.
struct FloatRange {
    float Min = 0, Max = 0;

    FIELDS(FloatRange, Min, Max)
};

/// Emits many particles at once, at a given time of the effect.
struct ParticleBurst {
    float Time = 0;
    int Count = 10;

    FIELDS(ParticleBurst, Time, Count)
};

/// A particle emitter. It plays for Duration seconds of game time, and then until its last particle is gone. Changes to
/// the fields apply to new particles.
class ParticleSystem final : public Renderer {
public:
    float Duration = 1;
    bool Loops = false;
    bool PlaysOnEnable = true;
    float Rate = 10;  ///< particles per second
    std::vector<ParticleBurst> Bursts;

    ParticleShape Shape = ParticleShape::Point;
    Vector3 ShapeSize = Vector3::One;  ///< of the box; x is the radius of sphere and cone
    float ConeAngle = 25;              ///< degrees, around the object's +z
    float ShapeRotation = 0;           ///< degrees about the world's z: a sweep over the screen

    FloatRange StartSpeed{1, 1};
    FloatRange StartLifetime{1, 1};
    FloatRange StartSize{0.2f, 0.2f};
    FloatRange StartRotation;  ///< degrees
    FloatRange Spin;           ///< degrees per second
    Color StartColor = Color::White;
    std::vector<Color> RandomColors;  ///< if not empty, each particle takes one of these instead
    float Gravity = 0;                ///< units / s², downward
    Curve SizeOverLife = Curve::Constant(1);
    std::vector<Color> ColorOverLife;  ///< evenly spread from birth to end

    /// Each also for all systems below this object.
    void Play();
    void Stop();   ///< stops emitting; living particles finish
    void Clear();  ///< removes all living particles

    void Emit(int count);
    bool IsPlaying() const { return _isPlaying; }
    std::size_t ParticleCount() const { return _particles.size(); }
    /// True from Play until the last particle is gone, here and in all systems below.
    bool IsAlive() const;

    RendererKind Kind() const override { return RendererKind::Particles; }
    engine::Bounds Bounds() const override;

    /// Moves all systems on; the frame loop calls it after the animations.
    static void StepAll(float seconds);

protected:
    void OnEnable() override;
    void OnDisable() override;
    engine::Bounds LocalBounds() const override;
    void Draw(DrawList& list) const override;

private:
    struct Particle {
        Vector3 position, velocity;  ///< in the world
        Color color;
        float age, lifetime, size, rotation, spin;

        void Move(Vector3 acceleration, float seconds);
    };

    Vector3 Acceleration() const;
    bool IsAliveAlone() const { return _isPlaying || !_particles.empty(); }
    void Step(float seconds);
    void EmitDue(float from, float to);  ///< emits the particles due between two times
    Particle NewParticle();
    float Pick(const FloatRange& range) { return _random.Float(range.Min, range.Max); }

    std::vector<Particle> _particles;
    RandomSource _random{Id()};  ///< seeded per system, so that two effects don't look the same
    bool _isPlaying = false;
    bool _owesStopped = false;  ///< OnParticlesStopped is still to come for this play
    float _time = 0;
    float _unborn = 0;  ///< the fraction of a particle carried over to the next frame

    FIELDS(ParticleSystem, Duration, Loops, PlaysOnEnable, Rate, Bursts, Shape, ShapeSize, ConeAngle, ShapeRotation,
           StartSpeed, StartLifetime, StartSize, StartRotation, Spin, StartColor, RandomColors, Gravity, SizeOverLife,
           ColorOverLife)
};

}  // namespace engine
