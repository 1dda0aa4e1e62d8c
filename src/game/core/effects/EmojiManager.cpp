/*
 * Hands out emoji sprites from a pool of clones of one template. A request takes the first
 * inactive clone, or adds one, and switches it on; freeing only switches it off, so the active
 * flag alone marks an emoji as in use.
 */
#include "game/core/effects/EmojiManager.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Tween.h"
#include "framework/extensions/Chance.h"

namespace game {

void EmojiManager::Awake() {
    constexpr int usual = 10;
    _template->Owner().SetActive(false);
    for (int i = 0; i < usual; ++i) AddNew();
}

engine::SpriteRenderer& EmojiManager::GetEmoji(const Variants& variants) {
    if (variants.empty()) throw engine::IndexError(Name() + " has no emojis of that kind");
    engine::SpriteRenderer& emoji = GetIdle();
    emoji.Owner().SetActive(true);
    emoji.Sprite = framework::GetRandom(variants);
    // A tween left over from the previous use would go on animating the reused emoji's transform.
    engine::Tweens::Kill(emoji.GetTransform());
    return emoji;
}

engine::SpriteRenderer& EmojiManager::GetIdle() {
    // Entries whose object is gone are skipped but stay in the pool.
    for (const auto& emoji : _pool)
        if (emoji && !emoji->Owner().IsActive()) return *emoji;
    return AddNew();
}

engine::SpriteRenderer& EmojiManager::AddNew() { return *_pool.emplace_back(&engine::Clone(*_template, &Owner())); }

void EmojiManager::FreeEmoji(engine::SpriteRenderer& emoji) { emoji.Owner().SetActive(false); }

void EmojiManager::FreeAllEmojies() {
    for (const auto& emoji : _pool)
        if (emoji) FreeEmoji(*emoji);
}

REGISTER_TYPE(EmojiManager)

}  // namespace game
