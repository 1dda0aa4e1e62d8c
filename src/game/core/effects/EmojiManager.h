#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Sprite;
class SpriteRenderer;
}  // namespace engine

namespace game {

/// A pool of emoji that show above items whether they are placed well. It grows on demand.
class EmojiManager final : public engine::Component {
public:
    /// A visible emoji, chosen at random from its kind. The caller places it and frees it.
    engine::SpriteRenderer& GetGoodEmoji() { return GetEmoji(_goodEmojiVariants); }
    engine::SpriteRenderer& GetSadEmoji() { return GetEmoji(_emojiVariants); }
    void FreeEmoji(engine::SpriteRenderer& emoji);
    void FreeAllEmojies();

protected:
    void Awake() override;

private:
    using Variants = std::vector<engine::Asset<engine::Sprite>>;
    engine::SpriteRenderer& GetEmoji(const Variants& variants);
    engine::SpriteRenderer& GetIdle();
    engine::SpriteRenderer& AddNew();

    engine::Ref<engine::SpriteRenderer> _template;
    Variants _emojiVariants;  ///< the sad ones
    Variants _goodEmojiVariants;
    std::vector<engine::Ref<engine::SpriteRenderer>> _pool;

    FIELDS(EmojiManager, _template, _emojiVariants, _goodEmojiVariants)
};

}  // namespace game
