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

/// Little faces that show over items what people think of where they stand. There are always enough of them.
class EmojiManager final : public engine::Component {
public:
    /// Any of its kind, visible; whoever takes one places it and gives it back.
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
