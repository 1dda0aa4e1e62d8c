/*
 * Simulates the rigid bodies with Bullet and copies their state both ways. Advance() first syncs
 * bodies, then static colliders, then joints: the static part leaves out colliders that belong to
 * bodies, and constraints refer to the bodies' Bullet objects. TakeIn() then passes on what the
 * game changed, the world runs in fixed steps, and WriteBack() returns velocities and interpolated
 * transforms. The index's version shows whether colliders have changed, and the values last
 * written back show whether the game moved a body. When a body is rebuilt, the constraints are
 * dropped before the old one is destroyed.
 */
#include "engine/physics/DynamicsWorld.h"

#include "engine/physics/Collider.h"
#include "engine/physics/ColliderIndex.h"
#include "engine/physics/Joint.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Transform.h"
#include "engine/scene/WorkingList.h"

#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace engine {

namespace {

constexpr int mostSteps = 5;  ///< in one frame; the rest of a long one is dropped

btVector3 ToBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
btQuaternion ToBullet(const Quaternion& q) { return {q.x, q.y, q.z, q.w}; }
Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
Quaternion FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

/// One collider's shape, as Bullet needs it.
struct Solid {
    // The triangle shape only points to this mesh, so it is declared first and destroyed last.
    std::unique_ptr<btTriangleMesh> triangles;
    std::unique_ptr<btCollisionShape> shape;
    // In world space and without scale, which is already part of the shape's dimensions.
    btTransform place = btTransform::getIdentity();

    Solid(const Shape& from, bool isFixed) {
        place.setOrigin(ToBullet(from.Center));
        const auto& [x, y, z] = from.Edges;
        switch (from.Kind) {
            case Shape::Kind::Ball: shape = std::make_unique<btSphereShape>(from.Radius); break;
            case Shape::Kind::Capsule:
                // Bullet's capsule stands along y and its height leaves out the round ends. The
                // first edge is half the straight part: a length of 0.5 gives height 1, and with
                // radius 0.5 a capsule 2 long in all.
                shape = std::make_unique<btCapsuleShape>(from.Radius, 2 * x.Length());
                place.setRotation(ToBullet(Quaternion::FromTo(Vector3::Up, x)));
                break;
            case Shape::Kind::Box:
                shape = std::make_unique<btBoxShape>(ToBullet(from.Extents));
                // Bullet takes the matrix row by row, so the three edges become its columns.
                place.setBasis({x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z});
                break;
            default:
                // Bullet's triangle mesh shape is meant for objects that don't move. The surface
                // of a moving body, like one without triangles, becomes the convex hull of its
                // points.
                if (isFixed && from.Kind == Shape::Kind::Surface && !from.Model->Triangles().empty())
                    TakeTriangles(from);
                else
                    TakePoints(from);
        }
        // No collision margin outside the visible shape; boxes and round shapes have Bullet's margin inside.
        if (from.Kind == Shape::Kind::Hull || from.Kind == Shape::Kind::Surface) shape->setMargin(0.001f);
    }

private:
    void TakeTriangles(const Shape& from) {
        triangles = std::make_unique<btTriangleMesh>();
        auto corner = [&](std::uint32_t index) {
            // Rotation and scale go into the corners themselves, since the place of a surface
            // holds only the origin.
            return ToBullet(from.ToWorld(from.Model->Points()[index]) - from.Center);
        };
        for (const auto [a, b, c] : from.Model->Triangles()) triangles->addTriangle(corner(a), corner(b), corner(c));
        shape = std::make_unique<btBvhTriangleMeshShape>(triangles.get(), true);
    }
    void TakePoints(const Shape& from) {
        // The hull is built around the middle of the model's box because Make() takes the place of
        // a single solid as the centre of mass. The model's own origin may lie far off, for
        // example at its feet.
        const Vector3 middle = from.ToWorld(from.Model->Box().Center);
        place.setOrigin(ToBullet(middle));
        auto hull = std::make_unique<btConvexHullShape>();
        // Passing false puts off the bounding box, which is then computed once after the last
        // point.
        for (const Vector3& point : from.Model->Points()) hull->addPoint(ToBullet(from.ToWorld(point) - middle), false);
        hull->recalcLocalAabb();
        shape = std::move(hull);
    }
};

/// Bullet multiplies the values of the two bodies in contact.
void SetSurface(btCollisionObject& object, const Collider* collider) {
    const PhysicsMaterial* material = collider ? collider->Material.Get() : nullptr;
    const float friction = material ? (material->DynamicFriction + material->StaticFriction) / 2 : 0.6f;
    // With the root, two equal materials multiply back to their own value: 0.64 is stored as 0.8,
    // and 0.8 * 0.8 is 0.64 again. Negative values are raised to 0 first, as their root would be
    // NaN.
    object.setFriction(std::sqrt(std::max(friction, 0.0f)));
    object.setRestitution(material ? std::sqrt(std::max(material->Bounciness, 0.0f)) : 0);
}

}  // namespace

class DynamicsWorld::Simulation {
public:
    Simulation() {
        // A global of Bullet, so it holds for every world in the process: the seconds a body must
        // stay slow before it may sleep.
        gDeactivationTime = 0.5f;
        btContactSolverInfo& solving = _world.getSolverInfo();
        solving.m_numIterations = 20;
        // At 0, split impulses handle even slight penetration; they push bodies apart without
        // adding to their velocity.
        solving.m_splitImpulsePenetrationThreshold = 0;
        _world.setGravity({0, -9.81f, 0});
    }
    ~Simulation() {
        // Constraints go first because they refer to the rigid bodies. The elements of all three
        // lists take themselves out of _world when destroyed, so it must still exist.
        _ties.clear();
        _dynamicBodies.clear();
        _fixed.clear();
    }
    Simulation(const Simulation&) = delete;
    Simulation& operator=(const Simulation&) = delete;

    void Advance(const std::vector<RigidBody*>& bodies, float seconds) {
        const ColliderIndex& index = ColliderIndex::Now();
        SyncBodies(index, bodies);
        // SyncBodies() has to run before this line, as it compares the index with the old
        // _version, which is overwritten here.
        if (std::exchange(_version, index.Version()) != index.Version()) SyncStatic(index);
        // SyncBodies() empties _joints when it rebuilds a body, so existing joints differ here and
        // get new constraints.
        if (_joints != WorkingList<Joint>::All()) SyncJoints();
        bool isAnyAwake = false;
        for (const auto& dynamic : _dynamicBodies) {
            TakeIn(*dynamic);
            isAnyAwake |= dynamic->rigid->isActive();
        }
        // With all bodies asleep nothing is stepped or written back, and no time accumulates.
        if (!isAnyAwake) return;
        _time += seconds;
        // With 2.5 steps of time saved up, two steps run and half a step is left, from which
        // WriteBack() interpolates. When a sixth step is due, the remaining time is dropped, so
        // that a slow frame doesn't make the next one slower still.
        for (int step = 0; _time >= StepTime; ++step) {
            if (step == mostSteps) {
                _time = 0;
                break;
            }
            _time -= StepTime;
            // Saved before each step, so after the loop it holds the state before the last one.
            for (const auto& dynamic : _dynamicBodies) dynamic->before = dynamic->rigid->getWorldTransform();
            // With 0 substeps Bullet advances by exactly this time and leaves fixed steps and
            // interpolation to us.
            _world.stepSimulation(StepTime, 0);
        }
        for (const auto& dynamic : _dynamicBodies) WriteBack(*dynamic);
    }

private:
    // A collider that no body moves. The world keeps a pointer to the object inside, so a Fixed
    // must stay at its address; _fixed therefore holds pointers.
    struct Fixed {
        btDiscreteDynamicsWorld& world;
        Solid solid;
        std::uint64_t version;
        btCollisionObject object;

        Fixed(btDiscreteDynamicsWorld& world, const ColliderIndex::Entry& entry)
            : world(world), solid(entry.shape, true), version(entry.version) {
            object.setCollisionShape(solid.shape.get());
            object.setWorldTransform(solid.place);
            SetSurface(object, entry.collider);
            // Static objects ignore each other, which spares Bullet the pairs among them.
            world.addCollisionObject(&object, btBroadphaseProxy::StaticFilter,
                                     btBroadphaseProxy::AllFilter ^ btBroadphaseProxy::StaticFilter);
        }
        ~Fixed() { world.removeCollisionObject(&object); }
    };

    /// One collider of a body, compared to detect a change of the body's shape.
    struct Part {
        Ref<Collider> collider;
        Vector3 at;  ///< seen from the body
        Vector3 size;

        bool operator==(const Part& other) const {
            constexpr float Same = 1e-6f;  // squared tolerance, since the local position is recomputed after every move
            return collider == other.collider && DistanceSquared(at, other.at) < Same &&
                   DistanceSquared(size, other.size) < Same;
        }
    };

    // The rigid body points to its shape, and a compound shape points to the solids. Members are
    // destroyed in reverse order, so solids, together and rigid must stay in this order.
    struct DynamicBody {
        btDiscreteDynamicsWorld& world;
        Ref<RigidBody> body;
        std::vector<Part> parts;
        std::vector<Solid> solids;
        std::unique_ptr<btCollisionShape> together;  ///< the compound shape; unused with a single collider
        std::unique_ptr<btRigidBody> rigid;
        btTransform centre = btTransform::getIdentity();  ///< the centre of mass, in the object's space
        btTransform before;                               ///< the transform before the last fixed step
        // The values last written back; a difference means that the game changed them.
        Vector3 position, velocity, angularVelocity;
        Quaternion rotation;

        explicit DynamicBody(btDiscreteDynamicsWorld& world) : world(world) {}
        ~DynamicBody() { world.removeRigidBody(rigid.get()); }
    };

    struct Tie {
        btDiscreteDynamicsWorld& world;
        btConeTwistConstraint constraint;

        Tie(btDiscreteDynamicsWorld& world, btRigidBody& a, btRigidBody& b, const btTransform& inA,
            const btTransform& inB)
            : world(world), constraint(a, b, inA, inB) {
            // True turns off collisions between the two linked bodies.
            world.addConstraint(&constraint, true);
        }
        ~Tie() { world.removeConstraint(&constraint); }
    };

    // Leaves out the object's scale, which a btTransform for a body must not contain.
    static btTransform PlaceOf(const RigidBody& body) {
        const Transform& transform = body.GetTransform();
        return btTransform(ToBullet(transform.Rotation()), ToBullet(transform.Position()));
    }

    // The colliders that move with the body. Positions are relative to it, so moving or turning
    // the whole object leaves the parts equal and needs no rebuild.
    std::vector<Part> PartsOf(const ColliderIndex& index, const RigidBody& body) {
        std::vector<Part> parts;
        const Quaternion back = body.GetTransform().Rotation().Inverse();
        for (Collider* collider : body.Owner().AllBelow<Collider>()) {
            if (!collider->IsWorking() || collider->IsTrigger()) continue;
            // A collider below a nested body belongs to that body.
            if (collider->Owner().InParents<RigidBody>() != &body) continue;
            const Shape& shape = index.EntryOf(*collider).shape;
            // Folds extents, radius and two edge lengths into one vector, so the same comparison
            // serves every kind of shape.
            parts.push_back({collider, back * (shape.Center - body.GetTransform().Position()),
                             shape.Extents + Vector3{shape.Radius, shape.Edges[0].Length(), shape.Edges[1].Length()}});
        }
        return parts;
    }

    void SyncBodies(const ColliderIndex& index, const std::vector<RigidBody*>& bodies) {
        // Nothing to do if no collider has changed and the bodies are the same in the same order.
        if (index.Version() == _version &&
            std::ranges::equal(bodies, _dynamicBodies, {}, {}, [](const auto& dynamic) { return dynamic->body.Get(); }))
            return;
        // Whatever rested on a body that is about to go must wake up, or it would hang asleep in
        // the air.
        for (const auto& dynamic : _dynamicBodies)
            if (std::ranges::find(bodies, dynamic->body.Get()) == bodies.end()) WakeAround(*dynamic->rigid);
        std::vector<std::unique_ptr<DynamicBody>> now;
        bool isChanged = bodies.size() != _dynamicBodies.size();
        for (RigidBody* body : bodies) {
            // Bodies that were kept have been moved into `now` and leave null pointers behind,
            // hence the check.
            const auto known = std::ranges::find_if(
                _dynamicBodies, [body](const auto& dynamic) { return dynamic && dynamic->body == body; });
            std::vector<Part> parts = PartsOf(index, *body);
            const bool isSame = known != _dynamicBodies.end() && parts == (*known)->parts;
            isChanged |= !isSame;
            // An unchanged body keeps its Bullet object and its motion. A rebuilt one gets its
            // velocity in TakeIn(), where it differs from the fresh, remembered one.
            now.push_back(isSame ? std::move(*known) : Make(index, *body, std::move(parts)));
        }
        if (isChanged) {
            // An empty list makes Advance() call SyncJoints(). The ties must be gone before the
            // assignment below destroys the bodies they refer to.
            _joints.clear();
            _ties.clear();
        }
        _dynamicBodies = std::move(now);
    }

    void SyncJoints() {
        _joints = WorkingList<Joint>::All();
        _ties.clear();
        // Wakes all bodies, so that new constraints take effect and bodies whose joint is gone
        // start to move.
        for (const auto& dynamic : _dynamicBodies) dynamic->body->_isAsleep = false;
        auto find = [this](const RigidBody* body) -> DynamicBody* {
            const auto found =
                std::ranges::find_if(_dynamicBodies, [body](const auto& each) { return each->body == body; });
            return found == _dynamicBodies.end() ? nullptr : found->get();
        };
        for (Joint* joint : _joints) {
            DynamicBody* own = find(joint->Get<RigidBody>());
            if (!own) continue;
            // Bullet twists joints about their x axis.
            const Quaternion along = Quaternion::FromTo(Vector3::Right, joint->Axis);
            const Vector3 anchor = joint->GetTransform().PointToWorld(joint->Anchor);
            // Bullet measures constraint frames from the centre of mass. Read from right to left:
            // the anchor in world space, then in the object's space, then seen from its centre.
            const btTransform inOwn = own->centre.inverse() * PlaceOf(*own->body).inverse() *
                                      btTransform(ToBullet(joint->GetTransform().Rotation() * along), ToBullet(anchor));
            // Without another body the joint hangs on Bullet's fixed body, for which world space
            // serves as its local space.
            btTransform inOther(ToBullet(joint->Rest() * along), ToBullet(anchor));
            btRigidBody* rigid = &btTypedConstraint::getFixedBody();
            if (DynamicBody* other = find(joint->Other.Get())) {
                const Transform& place = other->body->GetTransform();
                // Going through world space brings in the object's scale, which the Bullet
                // transform lacks.
                const Vector3 point = place.DirectionToLocal(place.PointToWorld(joint->OtherAnchor) - place.Position());
                inOther = other->centre.inverse() * btTransform(ToBullet(joint->Rest() * along), ToBullet(point));
                rigid = other->rigid.get();
            }
            const auto& tie = _ties.emplace_back(std::make_unique<Tie>(_world, *own->rigid, *rigid, inOwn, inOther));
            const float swing = joint->SwingLimit * DegreesToRadians;
            // Equal swing limits in both directions make a round cone. Bullet wants radians: 90
            // degrees become about 1.57.
            tie->constraint.setLimit(swing, swing, joint->TwistLimit * DegreesToRadians);
        }
    }

    // Measured along the shape's own axes, whatever its place in the world.
    static btVector3 SizeOf(const Solid& solid) {
        btVector3 min, max;
        solid.shape->getAabb(btTransform::getIdentity(), min, max);
        return max - min;
    }

    std::unique_ptr<DynamicBody> Make(const ColliderIndex& index, RigidBody& body, std::vector<Part> parts) {
        auto dynamic = std::make_unique<DynamicBody>(_world);
        dynamic->body = &body;
        dynamic->parts = std::move(parts);
        // False turns surfaces into hulls, since these solids move.
        for (const Part& part : dynamic->parts)
            dynamic->solids.emplace_back(index.EntryOf(*part.collider).shape, false);
        const btTransform back = PlaceOf(body).inverse();
        btCollisionShape* shape = nullptr;
        if (dynamic->solids.size() == 1) {
            shape = dynamic->solids.front().shape.get();
            // A single shape needs no compound: its own place serves as the centre of mass, where
            // Bullet expects a body's origin.
            dynamic->centre = back * dynamic->solids.front().place;
        } else {
            dynamic->together = Join(dynamic->solids, back, dynamic->centre);
            shape = dynamic->together.get();
        }
        // Bullet treats mass 0 as static, so even a massless body gets a little.
        const float mass = std::max(body.Mass, 0.001f);
        // Serves bodies without colliders, as an empty shape can't compute an inertia.
        btVector3 inertia(mass, mass, mass);
        if (!dynamic->solids.empty()) shape->calculateLocalInertia(mass, inertia);
        // No motion state: Put() and WriteBack() exchange transforms with the body directly.
        dynamic->rigid = std::make_unique<btRigidBody>(mass, nullptr, shape, inertia);
        btRigidBody& rigid = *dynamic->rigid;
        rigid.setSleepingThresholds(0.25f, 0.5f);
        if (dynamic->solids.size() == 1) {
            // Continuous collision detection, so that small fast bodies don't tunnel through thin walls.
            const btVector3 size = SizeOf(dynamic->solids.front());
            // Half the thinnest side. A box of 1 x 0.2 x 2 has 0.1: if it moves further than that
            // in a step, Bullet sweeps a sphere of radius 0.08 along its path.
            const float core = size[size.minAxis()] / 2;
            rigid.setCcdMotionThreshold(core);
            rigid.setCcdSweptSphereRadius(core * 0.8f);
        }
        _world.addRigidBody(&rigid);
        // Put() updates the body's box in the broad phase, so the body must have been added
        // before.
        Put(*dynamic);
        return dynamic;
    }

    /// A compound shape around the common centre of mass.
    static std::unique_ptr<btCollisionShape> Join(const std::vector<Solid>& solids, const btTransform& back,
                                                  btTransform& centre) {
        if (solids.empty()) return std::make_unique<btEmptyShape>();
        btVector3 sum(0, 0, 0);
        float mass = 0;
        for (const Solid& solid : solids) {
            const btVector3 size = SizeOf(solid);
            // The bounding box stands in for the real volume as weight. Solids of volume 1 at x =
            // 0 and 3 at x = 4 get their centre at x = 3.
            const float volume = size.x() * size.y() * size.z();
            sum += solid.place.getOrigin() * volume;
            mass += volume;
        }
        // If all solids are flat, the centre stays at the object's origin, which also avoids a
        // division by zero.
        if (mass > 0) centre.setOrigin(back * (sum / mass));
        auto joined = std::make_unique<btCompoundShape>();
        for (const Solid& solid : solids)
            joined->addChildShape(centre.inverse() * back * solid.place, solid.shape.get());
        return joined;
    }

    void SyncStatic(const ColliderIndex& index) {
        // Marks the colliders that belong to bodies, by their number in the index, so that they
        // don't exist a second time as static objects.
        std::vector<bool> isFalling(index.All().size());
        for (const auto& dynamic : _dynamicBodies)
            for (const Part& part : dynamic->parts) isFalling[index.NumberOf(*part.collider)] = true;
        // The index reuses its slots but doesn't remove them, so this list only grows and its
        // numbers stay valid there.
        _fixed.resize(std::max(_fixed.size(), index.All().size()));
        for (std::size_t i = 0; i < _fixed.size(); ++i) {
            const ColliderIndex::Entry& entry = index.All()[i];
            const bool isWanted = entry.collider && !entry.isTrigger && !isFalling[i];
            if (!isWanted && !_fixed[i]) continue;
            // The version changes with shape, layer or trigger flag, so an equal one means that
            // the static object still fits.
            if (isWanted && _fixed[i] && _fixed[i]->version == entry.version) continue;
            // Wakes the bodies that rested on the collider or that it moves into.
            if (_fixed[i]) WakeAround(_fixed[i]->object);
            _fixed[i] = isWanted ? std::make_unique<Fixed>(_world, entry) : nullptr;
            if (_fixed[i]) WakeAround(_fixed[i]->object);
        }
    }

    // Only clears the bodies' sleep flags; TakeIn() activates them in Bullet later in the same
    // frame. The boxes are widened by 0.1 so that bodies with a small gap between them count as
    // touching.
    void WakeAround(const btCollisionObject& object) {
        btVector3 min, max, otherMin, otherMax;
        object.getCollisionShape()->getAabb(object.getWorldTransform(), min, max);
        const btVector3 reach(0.1f, 0.1f, 0.1f);
        for (const auto& dynamic : _dynamicBodies) {
            if (!dynamic->rigid || dynamic->rigid.get() == &object) continue;
            dynamic->rigid->getAabb(otherMin, otherMax);
            if (TestAabbAgainstAabb2(min - reach, max + reach, otherMin, otherMax)) dynamic->body->_isAsleep = false;
        }
    }

    /// Teleports the body to its object's transform.
    void Put(DynamicBody& dynamic) {
        // Bullet's transform is that of the centre of mass. WriteBack() undoes this with the
        // inverse.
        const btTransform place = PlaceOf(*dynamic.body) * dynamic.centre;
        dynamic.rigid->setWorldTransform(place);
        dynamic.rigid->setInterpolationWorldTransform(place);
        // Otherwise WriteBack() could blend between the old place and the new one.
        dynamic.before = place;
        dynamic.position = dynamic.body->GetTransform().Position();
        dynamic.rotation = dynamic.body->GetTransform().Rotation();
        _world.updateSingleAabb(dynamic.rigid.get());
        dynamic.body->_isAsleep = false;
    }

    /// Applies what the game has changed since the last frame.
    void TakeIn(DynamicBody& dynamic) {
        RigidBody& body = *dynamic.body;
        btRigidBody& rigid = *dynamic.rigid;
        const Transform& transform = body.GetTransform();
        if (transform.Position() != dynamic.position || !(transform.Rotation() == dynamic.rotation)) {
            // Before Put(), while the body's box is still at the old place, to wake what leaned on
            // it there.
            WakeAround(rigid);
            Put(dynamic);
        }
        if (body._velocity != dynamic.velocity || body._angularVelocity != dynamic.angularVelocity) {
            rigid.setLinearVelocity(ToBullet(body._velocity));
            rigid.setAngularVelocity(ToBullet(body._angularVelocity * DegreesToRadians));
        }
        // Taken and cleared together, so each torque acts once.
        if (const Vector3 torque = std::exchange(body._torque, {}); torque != Vector3::Zero) Spin(rigid, torque);
        if (body._isAsleep && rigid.isActive()) rigid.forceActivationState(ISLAND_SLEEPING);
        if (!body._isAsleep && !rigid.isActive()) rigid.activate(true);
        if (!rigid.isActive()) return;
        // The first collider's material serves for the whole body.
        SetSurface(rigid, dynamic.parts.empty() ? nullptr : dynamic.parts.front().collider.Get());
        // Converts the game's per-step drag to Bullet's damping per second.
        auto perSecond = [](float drag) { return 1 - std::pow(std::max(1 - drag * StepTime, 0.0f), 1 / StepTime); };
        rigid.setDamping(perSecond(body.LinearDrag), perSecond(body.AngularDrag));
        rigid.setGravity(body.UseGravity ? _world.getGravity() : btVector3(0, 0, 0));
    }

    /// Limits the angular velocity; faster bodies tear away from their joints.
    static void Spin(btRigidBody& rigid, const Vector3& torque) {
        constexpr float fastest = 7;  // radians per second
        rigid.applyTorqueImpulse(ToBullet(torque));
        const btVector3 velocity = rigid.getAngularVelocity();
        if (velocity.length() > fastest) rigid.setAngularVelocity(velocity.normalized() * fastest);
    }

    void WriteBack(DynamicBody& dynamic) {
        RigidBody& body = *dynamic.body;
        const btRigidBody& rigid = *dynamic.rigid;
        body._isAsleep = !rigid.isActive();
        // The remembered value is set along with the body's, so that TakeIn() notices only what
        // the game sets afterwards.
        body._velocity = dynamic.velocity = body._isAsleep ? Vector3() : FromBullet(rigid.getLinearVelocity());
        body._angularVelocity = dynamic.angularVelocity =
            body._isAsleep ? Vector3() : FromBullet(rigid.getAngularVelocity()) * RadiansToDegrees;
        // Interpolates between the last two fixed steps.
        btTransform place = rigid.getWorldTransform();
        if (!body._isAsleep) {
            // From 0 to just under 1: half a step left over shows the body halfway between its
            // last two states. The picture thus trails the simulation by up to one step, but moves
            // smoothly at any frame rate.
            const float part = _time / StepTime;
            place.setOrigin(dynamic.before.getOrigin().lerp(place.getOrigin(), part));
            place.setRotation(dynamic.before.getRotation().slerp(place.getRotation(), part));
        }
        place = place * dynamic.centre.inverse();
        const Vector3 position = FromBullet(place.getOrigin());
        const Quaternion rotation = FromBullet(place.getRotation());
        if (position == dynamic.position && rotation == dynamic.rotation) return;
        body.GetTransform().SetPositionAndRotation(position, rotation);
        // Read back instead of taken from above: the transform may round the values, and TakeIn()
        // would take the difference for a move by the game and teleport the body.
        dynamic.position = body.GetTransform().Position();
        dynamic.rotation = body.GetTransform().Rotation();
    }

    // The world points to the four objects before it, so they are declared first and outlive it.
    btDefaultCollisionConfiguration _configuration;
    btCollisionDispatcher _dispatcher{&_configuration};
    btDbvtBroadphase _broadphase;
    btSequentialImpulseConstraintSolver _solver;
    btDiscreteDynamicsWorld _world{&_dispatcher, &_broadphase, &_solver, &_configuration};
    std::vector<std::unique_ptr<Fixed>> _fixed;  ///< by the collider's number in the index
    std::vector<std::unique_ptr<DynamicBody>> _dynamicBodies;
    std::vector<Joint*> _joints;  ///< for which the constraints were made
    std::vector<std::unique_ptr<Tie>> _ties;
    std::uint64_t _version = 0;
    float _time = 0;  ///< accumulated time that is less than a fixed step
};

DynamicsWorld::DynamicsWorld() : _simulation(std::make_unique<Simulation>()) {}
// Defined here because the unique_ptr can only delete a Simulation where that class is complete.
DynamicsWorld::~DynamicsWorld() = default;

void DynamicsWorld::Advance(const std::vector<RigidBody*>& bodies, float seconds) {
    _simulation->Advance(bodies, seconds);
}

}  // namespace engine
