/*
 * Creates the icons for a flight, either as new images of a sprite or as clones of a loaded
 * template. Nothing is kept for reuse: `Return` destroys the object, and the next `Get` makes
 * another.
 */
#include "game/hud/controls/ParticlesPools.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/ui/layout/RectTransform.h"

namespace game {

void IParticlesPool::Return(engine::Image& icon) { Destroy(&icon.Owner()); }

engine::Image* SpriteParticlesPool::Get(engine::Transform& parent) {
    engine::RectTransform& rect = engine::RectTransform::New(_objectName, parent.Owner());
    // The new object takes the layer of its parent, so that both are drawn alike.
    rect.Owner().SetLayer(parent.Owner().Layer());
    auto& icon = rect.Add<engine::Image>();
    icon.SetSprite(_sprite.Get());
    icon.SetKeepsAspect(true);
    // Icons fly over buttons and must not catch their taps.
    icon.SetTouchable(false);
    return &icon;
}

engine::Image* CustomImageParticlesPool::Get(engine::Transform& parent) {
    if (!_template) _template = engine::Resources::Load<engine::Image>(_path);
    if (_template) return &engine::Clone(*_template, &parent.Owner());
    engine::Log::Error("Failed to laod resource at path '" + _path + "'");
    return nullptr;
}

}  // namespace game
