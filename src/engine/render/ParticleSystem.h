#pragma once

#include "engine/core/Color.h"
#include "engine/core/Curve.h"
#include "engine/core/Random.h"
#include "engine/data/EnumNames.h"
#include "engine/render/Renderer.h"

namespace engine {

enum class ParticleShape { Point, Cone, Sphere, Box };
ENUM_NAMES(ParticleShape, Point, Cone, Sphere, Box)

/// Between the two, drawn anew for each particle.
struct FloatRange {
    float Min = 0, Max = 0;

    FIELDS(FloatRange, Min, Max)
};

/// Many particles at one moment of the play.
struct ParticleBurst {
    float Time = 0;
    int Count = 10;

    FIELDS(ParticleBurst, Time, Count)
};

/// Confetti, sparks, dust. A play lasts Duration seconds of game time and then until its last particle is gone. All
/// fields may change while it plays; they hold for the particles to come.
class ParticleSystem final : public Renderer {
public:
    float Duration = 1;
    bool Loops = false;
    bool PlaysOnEnable = true;
    float Rate = 10;  ///< particles for each second
    std::vector<ParticleBurst> Bursts;

    ParticleShape Shape = ParticleShape::Point;
    Vector3 ShapeSize = Vector3::One;  ///< of the box; x is the radius of sphere and cone
    float ConeAngle = 25;              ///< degrees, around the object's +z
    float ShapeRotation = 0;           ///< degrees about the world's z: a sweep over the screen

    FloatRange StartSpeed{1, 1};
    FloatRange StartLifetime{1, 1};
    FloatRange StartSize{0.2f, 0.2f};
    FloatRange StartRotation;  ///< degrees
    FloatRange Spin;           ///< degrees for each second
    Color StartColor = Color::White;
    std::vector<Color> RandomColors;  ///< one of them instead, when there are any
    float Gravity = 0;                ///< units / s², downward
    Curve SizeOverLife = Curve::Constant(1);
    std::vector<Color> ColorOverLife;  ///< evenly spread from birth to end

    /// Each also for all systems below this object.
    void Play();
    void Stop();   ///< no new ones; the living finish
    void Clear();  ///< the living are gone at once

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
    };

    bool IsAliveAlone() const { return _isPlaying || !_particles.empty(); }
    void Step(float seconds);
    void EmitDue(float from, float to);  ///< what falls due between two moments of the play
    Particle NewParticle();
    float Pick(const FloatRange& range) { return _random.Float(range.Min, range.Max); }

    std::vector<Particle> _particles;
    RandomSource _random{Id()};  ///< or two effects at once would look the same
    bool _isPlaying = false;
    bool _owesStopped = false;  ///< OnParticlesStopped is still to come for this play
    float _time = 0;
    float _unborn = 0;  ///< the part of a particle that is due already

    FIELDS(ParticleSystem, Duration, Loops, PlaysOnEnable, Rate, Bursts, Shape, ShapeSize, ConeAngle, ShapeRotation,
           StartSpeed, StartLifetime, StartSize, StartRotation, Spin, StartColor, RandomColors, Gravity, SizeOverLife,
           ColorOverLife)
};

}  // namespace engine
