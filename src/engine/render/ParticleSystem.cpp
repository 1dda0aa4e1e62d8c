/*
 * Simulates particles and draws them as squares that face the camera. Systems with something to do
 * stand in one shared list: Play and Emit add to it, and StepAll steps its systems, reports those
 * that have stopped and drops the idle ones. Play, Stop, Clear and IsAlive reach through the
 * hierarchy under the owner, while Emit and Step concern a single system. Positions are kept in
 * world space, so living particles don't follow an object that moves.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/render/DrawList.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Transform.h"

#include <algorithm>

namespace engine {

REGISTER_TYPE(ParticleSystem)

namespace {

/// The systems that are playing, so that idle ones cost nothing.
StaticState<std::vector<Ref<ParticleSystem>>> moving;

// A system listed twice would be stepped twice per frame.
void StartMoving(ParticleSystem& system) {
    if (std::find(moving->begin(), moving->end(), &system) == moving->end()) moving->emplace_back(&system);
}

}  // namespace

void ParticleSystem::Play() {
    for (ParticleSystem* system : Owner().AllBelow<ParticleSystem>()) {
        // A system that still plays keeps its time, so a second Play doesn't restart it.
        if (!system->_isPlaying) system->_time = system->_unborn = 0;
        system->_isPlaying = system->_owesStopped = true;
        StartMoving(*system);
    }
}

// _owesStopped stays set, so the report follows once the last particle is gone.
void ParticleSystem::Stop() {
    for (ParticleSystem* system : Owner().AllBelow<ParticleSystem>()) system->_isPlaying = false;
}

void ParticleSystem::Clear() {
    for (ParticleSystem* system : Owner().AllBelow<ParticleSystem>()) {
        system->_particles.clear();
        system->_time = system->_unborn = 0;
    }
}

// Without a Play the particles still move and age, but no stopped report follows, as _owesStopped
// is left alone.
void ParticleSystem::Emit(int count) {
    for (int i = 0; i < count; ++i) _particles.push_back(NewParticle());
    StartMoving(*this);
}

bool ParticleSystem::IsAlive() const {
    auto all = Owner().AllBelow<ParticleSystem>();
    return std::any_of(all.begin(), all.end(), [](const ParticleSystem* system) { return system->IsAliveAlone(); });
}

void ParticleSystem::OnEnable() {
    if (PlaysOnEnable) Play();
}

// Forgets the owed report as well, so disabling a system never leads to one.
void ParticleSystem::OnDisable() {
    _particles.clear();
    _isPlaying = _owesStopped = false;
}

void ParticleSystem::StepAll(float seconds) {
    if (seconds <= 0) return;
    // A copy, since handlers called through ParticlesStopped may start systems, and growing the
    // list would break a loop over it.
    auto now = *moving;
    for (const Ref<ParticleSystem>& system : now)
        if (system) system->Step(seconds);
    // After all have stepped, since a system has stopped only when its children have too.
    for (const Ref<ParticleSystem>& system : now)
        if (system && system->_owesStopped && !system->IsAlive()) {
            // Cleared before the call, so that a Play from within the handler can set it again for
            // the next report.
            system->_owesStopped = false;
            Lifecycle::ParticlesStopped(system->Owner());
        }
    // A system that has finished itself but waits for its children stays listed through
    // _owesStopped.
    std::erase_if(*moving, [](const Ref<ParticleSystem>& system) {
        return !system || !(system->IsAliveAlone() || system->_owesStopped);
    });
}

void ParticleSystem::Particle::Move(Vector3 acceleration, float seconds) {
    age += seconds;
    velocity += acceleration * seconds;
    position += velocity * seconds;
    rotation += spin * seconds;
}

Vector3 ParticleSystem::Acceleration() const { return Vector3::Down * (Gravity * std::abs(GetTransform().Scale().y)); }

void ParticleSystem::Step(float seconds) {
    const Vector3 acceleration = Acceleration();
    // Old particles move before new ones are emitted, because EmitDue gives the new ones their own
    // part of the frame.
    for (Particle& particle : _particles) particle.Move(acceleration, seconds);
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (!_isPlaying) return;

    float from = _time;
    _time += seconds;
    // Each finished round is emitted up to its end. With a Duration of 1, a time of 0.9 and a step
    // of 0.3, that is 0.9 to 1 and then 0 to 0.2. A Duration of 0 would never leave this loop.
    while (Loops && Duration > 0 && _time >= Duration) {
        EmitDue(from, Duration);
        from = 0;
        _time -= Duration;
    }
    EmitDue(from, std::min(_time, Duration));
    if (!Loops && _time >= Duration) _isPlaying = false;
}

void ParticleSystem::EmitDue(float from, float to) {
    const float seconds = std::max(to - from, 0.0f);
    _unborn += Rate * seconds;
    // At a Rate of 10, 0.25 seconds make 2.5: two are born and 0.5 is carried over. What the small
    // addition rounds up is owed as a negative rest.
    const int due = FloorToInt(_unborn + 1e-3f);  // summed frame times fall slightly short
    _unborn -= static_cast<float>(due);
    Emit(due);
    // Spread over the frame's time. Otherwise a fast stream would fall into clumps, one for each frame.
    const Vector3 acceleration = Acceleration();
    // Counts back from the newest, so it must run before the bursts append theirs. Four due in 0.1
    // seconds get a head start of 0.075, 0.05, 0.025 and 0.
    for (int i = 1; i < due; ++i)
        _particles.end()[-1 - i].Move(acceleration, seconds * static_cast<float>(i) / static_cast<float>(due));
    // The end of a span is left to the next one, so a burst on the border fires once. Only at
    // Duration is the end included, as no span follows it in that round.
    for (const ParticleBurst& burst : Bursts)
        if (burst.Time >= from && (burst.Time < to || (burst.Time == to && to == Duration))) Emit(burst.Count);
}

ParticleSystem::Particle ParticleSystem::NewParticle() {
    Vector3 place, direction = Vector3::Forward;
    // Points outside the ball are drawn again, which spreads the rest evenly; normalizing points
    // of the cube would favour its corners.
    auto inBall = [this] {
        Vector3 point;
        do point = {_random.Float(-1, 1), _random.Float(-1, 1), _random.Float(-1, 1)};
        while (point.LengthSquared() > 1);
        return point;
    };
    switch (Shape) {
        case ParticleShape::Point: break;
        case ParticleShape::Box:
            place =
                Vector3{_random.Float(-0.5f, 0.5f), _random.Float(-0.5f, 0.5f), _random.Float(-0.5f, 0.5f)} * ShapeSize;
            break;
        case ParticleShape::Sphere:
            direction = inBall().Normalized();
            place = direction * (ShapeSize.x * _random.Float(0, 1));
            break;
        case ParticleShape::Cone: {
            Vector3 point = inBall();
            place = Vector3{point.x, point.y, 0} * ShapeSize.x;
            float lean = std::tan(ConeAngle * DegreesToRadians);
            // The lean grows with the distance from the axis: the middle flies straight ahead, the
            // rim at the full ConeAngle.
            direction = Vector3{point.x * lean, point.y * lean, 1}.Normalized();
            break;
        }
    }
    // The object's own rotation applies first, then the sweep about the world's z.
    Quaternion turn = Quaternion::AngleAxis(ShapeRotation, Vector3::Forward) * GetTransform().Rotation();
    Vector3 scale = GetTransform().Scale();
    float size = std::abs(scale.x);
    Color color = RandomColors.empty()
                      ? StartColor
                      : RandomColors[static_cast<std::size_t>(_random.Int(0, static_cast<int>(RandomColors.size())))];
    return {GetTransform().Position() + turn * (place * scale),
            turn * direction * (Pick(StartSpeed) * size),
            color,
            0,
            Pick(StartLifetime),
            Pick(StartSize) * size,
            Pick(StartRotation),
            Pick(Spin)};
}

engine::Bounds ParticleSystem::Bounds() const {
    engine::Bounds box{GetTransform().Position(), {}};
    float largest = 0;
    for (const Particle& particle : _particles) {
        box.Encapsulate(particle.position);
        largest = std::max(largest, particle.size);
    }
    box.Size += Vector3::One * (largest * 1.5f);
    return box;
}

engine::Bounds ParticleSystem::LocalBounds() const { return {}; }

void ParticleSystem::Draw(DrawList& list) const {
    if (_particles.empty()) return;
    CanvasGeometry geometry;
    Vector3 right = list.From().Rotation * Vector3::Right, up = list.From().Rotation * Vector3::Up;
    for (const Particle& particle : _particles) {
        float life = particle.age / particle.lifetime;
        Color color = particle.color;
        if (!ColorOverLife.empty()) {
            // With three colours and a life of 0.25, place is 0.5: halfway between the first and
            // the second.
            float place = life * static_cast<float>(ColorOverLife.size() - 1);
            auto index = std::min(static_cast<std::size_t>(place), ColorOverLife.size() - 1);
            color = color * Lerp(ColorOverLife[index], ColorOverLife[std::min(index + 1, ColorOverLife.size() - 1)],
                                 place - static_cast<float>(index));
        }
        float half = particle.size * SizeOverLife.At(life) / 2, angle = particle.rotation * DegreesToRadians;
        // Turns the camera's right and up within their own plane, so a spinning particle still
        // faces the viewer.
        Vector3 x = (right * std::cos(angle) + up * std::sin(angle)) * half;
        Vector3 y = (up * std::cos(angle) - right * std::sin(angle)) * half;
        auto first = static_cast<std::uint32_t>(geometry.Vertices.size());
        geometry.Vertices.push_back({particle.position - x - y, color, {0, 0}});
        geometry.Vertices.push_back({particle.position - x + y, color, {0, 1}});
        geometry.Vertices.push_back({particle.position + x + y, color, {1, 1}});
        geometry.Vertices.push_back({particle.position + x - y, color, {1, 0}});
        geometry.Indices.insert(geometry.Indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    geometry.Batches = {{MaterialOf(0), nullptr, 0, static_cast<std::uint32_t>(geometry.Indices.size())}};
    list.Add(std::move(geometry));
}

}  // namespace engine
