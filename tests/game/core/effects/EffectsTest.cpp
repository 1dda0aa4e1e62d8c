/*
 * Checks that effects and emojis are lent out, come back and are lent again without carrying
 * anything over from their last use. Most cases take an object, give it back or let its time run
 * out, and then ask again, comparing addresses to see whether it is the same one. Time passes only
 * through Step and Steps. MakeAll has to come before the managers or the static VfxTyped calls are
 * used.
 */
#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/effects/FXManager.h"
#include "game/core/effects/Vfx.h"
#include "game/core/effects/VfxTyped.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

#include <set>

namespace game {
namespace {

using engine::Engine::Step;
using engine::Engine::Steps;
using testing::IsEmpty;

class EffectsTest : public ProgramTest {
protected:
    /// What the game's first scene has.
    void MakeAll() {
        // The clone belongs to the scene; the fixture only keeps pointers into it.
        engine::SceneObject& all = engine::Clone(*engine::Resources::Load<engine::SceneObject>("Effects"));
        fx = &engine::Find<FXManager>(all, "FXManager");
        emojis = &engine::Find<EmojiManager>(all, "EmojiManager");
    }
    static TypedFactory& MakeFactory(const std::string& pullType) {
        // Two products make 0 and 1 the valid indices. The raw string stops just after the opening
        // quote of the last value, which the escaped quote closes again.
        return engine::Find<TypedFactory>(engine::MakeDescribed(
            R"({ "VfxFactory": { "_products": ["effects/home/Explosion", "effects/home/Magic"], "_pullType": ")" +
            pullType + "\" } }"));
    }

    // Both stay null in cases that do not call MakeAll.
    FXManager* fx = nullptr;
    EmojiManager* emojis = nullptr;
};

TEST_F(EffectsTest, FactoriesReuseWhatHasComeBack) {
    const struct {
        const char* pullType;
        bool isReused, isUnloaded;
    } cases[] = {{"Default", true, false}, {"Unloadable", true, true}, {"Disabled", false, true}};
    for (const auto& [pullType, isReused, isUnloaded] : cases) {
        SCOPED_TRACE(pullType);
        TypedFactory& factory = MakeFactory(pullType);
        // Refs are used because the products may be destroyed before they are looked at again; a
        // Ref then tests as false, where a plain pointer would dangle.
        const engine::Ref<TypedFactoryProduct> first = &factory.Create(1);
        int returns = 0, unloads = 0;
        first->ReturnedToFactory.Add([&](TypedFactoryProduct*) { ++returns; });
        first->Unloaded.Add([&](TypedFactoryProduct*) { ++unloads; });
        // Returning twice must not put the product into the pool twice, or the next two requests
        // would both receive it.
        first->Destroy();
        first->Destroy();
        // A product of the other kind is asked for in between: it must not be given the one that
        // has just come back.
        EXPECT_NE(factory.Create(0).TypeIndex(), first->TypeIndex());
        const engine::Ref<TypedFactoryProduct> second = &factory.Create(1), third = &factory.Create(1);
        EXPECT_EQ(second == first, isReused);
        EXPECT_NE(third, second);
        EXPECT_TRUE(second->Owner().IsActive());

        third->Destroy();
        // Only the third product is idle now. The second is in use and has to survive this call.
        factory.UnloadInactiveProducts();
        Step(0.01f);
        EXPECT_EQ(!third, isUnloaded);
        EXPECT_TRUE(second) << "it is in use again";
        factory.ReturnAllProducts();
        factory.UnloadInactiveProducts();
        Step(0.01f);
        EXPECT_EQ(!second, isUnloaded);
        // Counted on the first product alone: its two Destroy calls, and one more from
        // ReturnAllProducts where it had been lent out again as the second.
        EXPECT_EQ(returns, isReused ? 3 : 2);
        // A product that is simply destroyed instead of pooled does not report being unloaded, so
        // the disabled kind gives 0.
        EXPECT_EQ(unloads, isReused && isUnloaded ? 1 : 0);
        EXPECT_THROW(factory.Create(2), engine::InvalidOperation);
        engine::DestroyNow(&factory.Owner());
    }
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(EffectsTest, AStartColourReplacesRandomColours) {
    engine::SceneObject& object = engine::SceneObject::New("Confetti");
    auto& particles = engine::SceneObject::New("Paper", object).Add<engine::ParticleSystem>();
    particles.RandomColors = {engine::Color::White};
    // The particles sit on a child, so the call has to go down the tree. The random colours must
    // go as well, or they would still decide how the particles look.
    object.Add<Vfx>().SetStartedColorRecurcively(engine::Color::Black);
    EXPECT_EQ(particles.StartColor, engine::Color::Black);
    EXPECT_THAT(particles.RandomColors, testing::IsEmpty());
}

TEST_F(EffectsTest, EffectsOfTheMapGoBackWhenTheirTimeIsOver) {
    // No factory exists in the scene yet, so there is nothing to take an effect from.
    EXPECT_THROW(VfxTyped::CreateExplosion({}), engine::InvalidOperation);
    MakeAll();
    engine::SceneObject& house = engine::SceneObject::New("House");
    VfxTyped& magic = VfxTyped::CreateMagicalVFX({1, 2, 3}, {2, 2, 2});
    EXPECT_EQ(magic.GetTransform().Position(), (engine::Vector3{1, 2, 3}));
    EXPECT_EQ(magic.GetTransform().Scale(), (engine::Vector3{2, 2, 2}));
    EXPECT_TRUE(magic.Get<engine::ParticleSystem>()->IsPlaying());
    // The effect becomes a child of the house, which is destroyed further down. It can only be
    // lent again if it left the house when its time was over.
    magic.GetTransform().SetParent(&house.GetTransform());
    auto& thrown = house.Add<engine::RigidBody>();
    thrown.UseGravity = false;
    thrown.SetVelocity({3, 0, 0});
    // The velocity is handed over while the body still moves freely. Once kinematic, the house no
    // longer carries its child along, so the distance below is the effect's own.
    magic.SetVelocity(&thrown);
    thrown.IsKinematic = true;
    Steps(10, 0.1f);
    // The whole way is 3 * 2 = 6 for a life of two seconds. Slowing down, it has covered 0.75 of
    // that at half time: 1 + 4.5 = 5.5.
    EXPECT_NEAR(magic.GetTransform().Position().x, 1 + 3 * 2 * 0.75f, 0.5f) << "half of its life, slowing down";
    Steps(11, 0.1f);
    EXPECT_FALSE(magic.Owner().IsActive());
    engine::DestroyNow(&house);

    VfxTyped& again = VfxTyped::CreateMagicalVFX({});
    EXPECT_EQ(&again, &magic);
    Steps(2, 0.1f);
    // Neither the earlier position nor the earlier movement may follow the effect into its new
    // use.
    EXPECT_EQ(again.GetTransform().Position(), engine::Vector3::Zero);
    again.Owner().SetActive(false);
    // An effect that is already inactive goes back at once, without waiting for the five seconds.
    again.DestroyWithRealtimeDelay(5);
    EXPECT_EQ(&VfxTyped::CreateMagicalVFX({}), &magic) << "nothing of it was to be seen any more";
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(EffectsTest, LevelsPlayWhatIsFree) {
    MakeAll();
    for (FXType type : {FXType::Poof, FXType::Box_Unpack, FXType::Premiumbox_Unpack, FXType::Furniture_Box_Unpack,
                        FXType::Stars_Surface, FXType::Big_Poof}) {
        SCOPED_TRACE(engine::NameOf(type));
        const engine::Quaternion turn = engine::Quaternion::Euler(0, 90, 0);
        Vfx* late = fx->PlayEffect({0, 5, 0}, type, 0.5f);
        ASSERT_TRUE(late);
        // The second request takes over the waiting effect together with its place and turn, so it
        // later appears at height 1 and not 5.
        EXPECT_EQ(fx->PlayEffect({0, 1, 0}, turn, type, 0.5f), late) << "one that waits is still free";
        EXPECT_FALSE(late->MainSystem()->IsAlive());
        Steps(6, 0.1f);
        EXPECT_TRUE(late->MainSystem()->IsAlive());
        EXPECT_EQ(late->GetTransform().Position(), (engine::Vector3{0, 1, 0}));
        EXPECT_EQ(late->GetTransform().Rotation(), turn);

        // The loop ends when nothing is free and null comes back. A failed insert would mean that
        // a playing effect had been handed out twice.
        std::set<Vfx*> playing = {late};
        while (Vfx* next = fx->PlayEffect(type)) EXPECT_TRUE(playing.insert(next).second);
        int stops = 0;
        late->Stop(engine::Callback([&] { ++stops; }));
        Steps(40, 0.1f);
        EXPECT_EQ(fx->PlayEffect(type), late);
        Steps(40, 0.1f);
        // The effect has played and ended once more since then, so the callback must have been
        // dropped after its first call.
        EXPECT_EQ(stops, 1);
    }
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(EffectsTest, ThereAreAlwaysEnoughEmojis) {
    MakeAll();
    std::set<engine::SpriteRenderer*> shown;
    std::set<std::string> good, sad;
    for (int i = 0; i < 30; ++i) {
        engine::SpriteRenderer& emoji = i % 2 ? emojis->GetGoodEmoji() : emojis->GetSadEmoji();
        EXPECT_TRUE(emoji.Owner().IsActiveInHierarchy());
        // Nothing is given back during the loop, so a repeated address would be an emoji in use.
        EXPECT_TRUE(shown.insert(&emoji).second);
        (i % 2 ? good : sad).insert(emoji.Sprite->Name());
    }
    EXPECT_EQ(good.size(), 3u);
    EXPECT_EQ(sad.size(), 3u);

    engine::SpriteRenderer& first = **shown.begin();
    engine::Tweens::Scale(first.GetTransform(), 5, 1);
    emojis->FreeEmoji(first);
    // The set is ordered by address, so this may have been a sad one: both kinds draw on the same
    // renderers.
    EXPECT_EQ(&emojis->GetGoodEmoji(), &first);
    Step(0.5f);
    EXPECT_EQ(first.GetTransform().LocalScale(), engine::Vector3::One) << "what moved it before has ended";
    emojis->FreeAllEmojies();
    for (engine::SpriteRenderer* emoji : shown) EXPECT_FALSE(emoji->Owner().IsActive());
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace game
