/*
 * Lets only the latest load show its photo. LoadAsync starts with Unload, which cancels the
 * previous load's token, so an overtaken load finds its own token cancelled when it resumes and
 * throws its texture away.
 */
#include "meta/city/gallery/LevelPhoto.h"

#include "engine/data/Types.h"
#include "engine/images/Texture.h"
#include "engine/tween/LookTweens.h"
#include "meta/city/gallery/GalleryUtils.h"

namespace city {

void LevelPhoto::ShowLoading() {
    if (_loadingIcon) _loadingIcon->SetActive(true);
    if (_noImage) _noImage->SetActive(false);
    _levelImage->Owner().SetActive(false);
}

engine::Task<> LevelPhoto::LoadAsync(std::string levelId) {
    Unload();
    ShowLoading();
    const engine::CancellationToken token = _load.emplace().Token();
    // The decoding itself is not cancelled, so that whoever waits for this task sees a normal end.
    const engine::Ref<engine::Texture> texture = co_await GalleryUtils::LoadLevelScreenshotAsync(levelId, {});
    // The component doesn't hold this texture yet, so Unload can't free it and it has to be
    // destroyed here.
    if (token.IsCancelled() || IsDestroyed()) {
        engine::Destroy(texture.Get());
        co_return;
    }
    _levelScreenshot = texture;
    if (_loadingIcon) _loadingIcon->SetActive(false);
    if (_noImage) _noImage->SetActive(!texture);
    if (!texture) co_return;
    _levelImage->SetTexture(texture.Get());
    // Starts transparent, and the fade then raises alpha to 1 in 0.4 seconds.
    _levelImage->SetColor(engine::Color::White.WithAlpha(0));
    _levelImage->Owner().SetActive(true);
    engine::Tweens::Fade(*_levelImage, 1, 0.4f).SetEase(engine::Ease::OutSine).SetUnscaled().SetId(_levelImage);
}

void LevelPhoto::Unload() {
    if (_load) _load->Cancel();
    if (_levelImage) {
        // Stops a running fade, which would otherwise raise the alpha again.
        engine::Tweens::Kill(_levelImage);
        _levelImage->SetTexture(nullptr);
        _levelImage->SetAlpha(0);
    }
    engine::Destroy(_levelScreenshot.Get());
}

REGISTER_TYPE(LevelPhoto)

}  // namespace city
